using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Pax.GameUi;

namespace Pax.Tests.Game;

/// <summary>A practice that a test plays.</summary>
public sealed class Practice : RunningPractice, IDisposable
{
    public Practice(string? folder = null) : this(new PlayedGame(folder).UntilPlaying()) { }
    private Practice(PlayedGame game) : base(game.World) => Game = game;

    public PlayedGame Game { get; }

    public void Dispose() => Game.Dispose();

    /// <summary>Only the city, as after the first words of the day.</summary>
    public void CloseMenus()
    {
        World.Play(2);
        while (Find<PaxUISystem>().IsMenuOpen) Game.Press(Key.Escape);
        World.Play(0.5);
    }

    /// <summary>At most so many minutes, in long steps.</summary>
    public void Until(Func<bool> isSo, int minutes = 5)
    {
        for (var step = 0; !isSo(); step++)
        {
            Assert.True(step < minutes * 600, $"It never happened. {string.Join(' ', Game.Problems)}");
            World.Step(0.1f);
        }
    }

    /// <summary>To the disk, as when the player leaves.</summary>
    public void Save()
    {
        Task<bool>? saving = null;
        World.Loop.Start(() => saving = Find<ISaveService>().Save(isForced: true));
        Game.Until(() => saving is { IsCompletedSuccessfully: true, Result: true });
    }
}

using Pax.Engine;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Game;

/// <summary>A practice that a test plays.</summary>
public sealed class Practice : RunningPractice, IDisposable
{
    public Practice(string? folder = null) : this(new PlayedGame(folder).UntilPlaying()) { }
    public Practice(PlayedGame game) : base(game.World) => Game = game;

    public PlayedGame Game { get; }
    public List<string> Problems => Game.Problems;
    public bool IsServerCut { set => Game.IsServerCut = value; }

    public void Dispose() => Game.Dispose();
    public void Press(string button) => Game.Press(button);

    /// <summary>Saves, and plays what was saved in another game.</summary>
    public Practice Restart(string folder)
    {
        Save();
        Dispose();
        return new Practice(folder);
    }

    /// <summary>Only the city, as after the first words of the day.</summary>
    public void CloseMenus()
    {
        ReadNews();
        World.Play(2);
        while (Get<PaxUISystem>().IsMenuOpen) Game.Press(Key.Escape);
        World.Play(0.5);
    }

    /// <summary>At most so many minutes, in long steps.</summary>
    public void Until(Func<bool> isSo, int minutes = 5)
    {
        for (var step = 0; !isSo(); step++)
        {
            Assert.True(step < minutes * 600, $"It never happened. {string.Join(' ', Problems)}");
            World.Step(0.1f);
        }
    }

    public void Save() => Game.Save();
}

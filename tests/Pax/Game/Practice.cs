using System.Runtime.CompilerServices;
using Pax.Engine;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Game;

/// <summary>A running game for tests, with shortcuts to build rooms, hire lawyers and so on. All errors are in `Problems`.</summary>
public sealed class Practice : RunningPractice, IDisposable
{
    public Practice(string? folder = null) : this(new PlayedGame(folder).UntilPlaying()) { }
    public Practice(PlayedGame game) : base(game.World) => Game = game;

    public PlayedGame Game { get; }
    public List<string> Problems => Game.Problems;
    public bool IsServerCut { set => Game.IsServerCut = value; }

    public void Dispose() => Game.Dispose();
    public void Press(string button) => Game.Press(button);

    public Practice Restart(string folder)
    {
        Save();
        Dispose();
        return new Practice(folder);
    }

    /// <summary>Closes all menus and banners, so that only the city with its buttons is visible.</summary>
    public void CloseMenus()
    {
        ReadNews();
        World.Play(2);
        while (Get<PaxUISystem>().IsMenuOpen) Game.Press(Key.Escape);
        World.Play(0.5);
    }

    /// <summary>Plays until the condition is true, in steps of 0.1 seconds. Fails after so many minutes of game time.</summary>
    public void Until(Func<bool> isSo, int minutes = 5, [CallerArgumentExpression(nameof(isSo))] string awaited = "")
    {
        for (var step = 0; !isSo(); step++)
        {
            if (step == minutes * 600) Assert.Fail($"Still waiting after {minutes} minutes for {awaited}. {Game.Situation}");
            World.Step(0.1f);
        }
    }

    public void Save() => Game.Save();
}

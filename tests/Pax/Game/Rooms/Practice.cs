using Pax.Tests.Game.Start;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;
using Torvane.UI;
using Torvane.Zones;

namespace Pax.Tests.Game.Rooms;

/// <summary>The whole game after its first lesson, with the rooms and lawyers that a test asks for.</summary>
internal sealed class Practice : IDisposable
{
    private readonly PlayedGame _game;

    public Practice(string? folder = null)
    {
        _game = new PlayedGame(folder).UntilPlaying();
        Get<ITutorialProgressService>().Complete("INTRO");
    }

    public global::Pax.Engine.World World => _game.World;
    public bool IsServerCut { set => _game.IsServerCut = value; }
    public List<string> Problems => _game.Problems;
    public IZonesSystem Zones => Get<IZonesSystem>();
    public PaxCurrencyController Money => Get<CurrencyService>().MoneyController;

    public T Get<T>() where T : notnull => World.Scenes.Find("Game")!.Services!.Resolve<T>();
    public T Room<T>(string id) where T : ZoneController => (T)Zones.Find(id)!;

    /// <summary>Between two frames, as the game does everything.</summary>
    public void Do(Action action)
    {
        using var _ = World.Loop.Enter();
        action();
    }

    public void Press(string button) => _game.Press(button);
    public void Until(Func<bool> isSo) => _game.Until(isSo);

    /// <summary>Saves, and plays what was saved in another game.</summary>
    public Practice Restart(string folder)
    {
        Do(() => Get<GameSystem>().SaveGame());
        World.Play(1);
        Dispose();
        return new Practice(folder);
    }

    /// <summary>Raises it to a level at once, whatever it would need.</summary>
    public void Build(string id, int level = 1)
    {
        using var _ = World.Loop.Enter();
        var zone = Zones.Find(id)!;
        while (zone.model.level < level)
        {
            zone.Build.LevelUp();
            zone.Build.FinishBuildingProcess();
        }
    }

    public LawyerController HireFor(string office)
    {
        using var _ = World.Loop.Enter();
        var lawyers = Get<LawyersSystem>();
        var lawyer = lawyers.CreateLawyerForDraft("DRAFT")!;
        lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true);
        lawyers.AssignLawyerToOffice(lawyer, Room<OfficeRoomController>(office));
        return lawyer;
    }

    public void Dispose() => _game.Dispose();
}

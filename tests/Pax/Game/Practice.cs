using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;
using Torvane.Pax.People;
using Torvane.UI;

namespace Pax.Tests.Game;

/// <summary>A practice in play, past its first lesson. Clients come by themselves.</summary>
public sealed class Practice : IDisposable
{
    public Practice(string? folder = null)
    {
        Game = new PlayedGame(folder).UntilPlaying();
        Find<ITutorialProgressService>().Complete("INTRO");
    }

    public PlayedGame Game { get; }
    public World World => Game.World;
    public double Money => Find<CurrencyService>().MoneyController.GetAmount();
    public IReadOnlyCollection<ClientController> Clients => Find<ClientsSystem>().Clients;

    public void Dispose() => Game.Dispose();

    public T Find<T>() where T : notnull => World.Scenes.Find("Game")!.Services!.Resolve<T>();
    public T Zone<T>(string id) where T : class => (T)(object)Find<IZonesSystem>().Find(id)!;
    public OfficeRoomController Office(string id = "CONSULTATION_01") => Zone<OfficeRoomController>(id);

    public LawyerController Hire(string office = "CONSULTATION_01")
    {
        var lawyers = Find<LawyersSystem>();
        var lawyer = lawyers.CreateLawyerForDraft("DRAFT")!;
        lawyer.LawyerModel.AssignAttributes([]);
        Assert.True(lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true));
        lawyers.AssignLawyerToOffice(lawyer, Office(office));
        return lawyer;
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

    /// <summary>They stand at once, whatever they cost or need.</summary>
    public void Build(params IEnumerable<string> zones)
    {
        foreach (var id in zones)
        {
            var zone = Zone<PaxZoneController>(id);
            zone.Build.LevelUp();
            zone.Build.FinishBuildingProcess();
            zone.Hierarchy.ParentZone?.ShowViewCurrentLevel();
        }
    }

    public int Stars { set => Find<StatisticsSystem>().AddFloat(PaxPrestigeService.BonusName, value); }
}

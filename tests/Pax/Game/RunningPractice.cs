using Pax.Engine;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;
using Torvane.Pax.People;
using Torvane.UI;

namespace Pax.Tests.Game;

/// <summary>Short ways into a game in play, past its first lesson. Clients come by themselves.</summary>
public class RunningPractice
{
    public RunningPractice(World world)
    {
        World = world;
        Find<ITutorialProgressService>().Complete("INTRO");
    }

    public World World { get; }
    public double Money => Find<CurrencyService>().MoneyController.GetAmount();
    public IReadOnlyCollection<ClientController> Clients => Find<ClientsSystem>().Clients;
    public int Stars { set => Find<StatisticsSystem>().AddFloat(PaxPrestigeService.BonusName, value); }

    public T Find<T>() where T : notnull => World.Scenes.Find("Game")!.Services!.Resolve<T>();
    public T Zone<T>(string id) where T : class => (T)(object)Find<IZonesSystem>().Find(id)!;
    public OfficeRoomController Office(string id = "CONSULTATION_01") => Zone<OfficeRoomController>(id);

    /// <summary>A lawyer without gifts, on her way to her office.</summary>
    public LawyerController Hire(string office = "CONSULTATION_01")
    {
        var lawyers = Find<LawyersSystem>();
        var lawyer = lawyers.CreateLawyerForDraft("DRAFT")!;
        lawyer.LawyerModel.AssignAttributes([]);
        lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true);
        lawyers.AssignLawyerToOffice(lawyer, Office(office));
        return lawyer;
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

    /// <summary>As after some days: every kind of case, with its papers, and a shop.</summary>
    public void BuildMuch()
    {
        Stars = 150;
        Build("CONSULTATION_02", "RAY_01", "SURGERY_01", "RECEPTION_BOOTH_02", "RECEPTION_BOOTH_03",
            "SHELF_MEDICINE", "SHELF_BANDAGES", "SHELF_TOOLS", "DELIVERY_BOOTH_01", "DELIVERY_BOOTH_02", "DELIVERY_BOOTH_03",
            "SHOP", "STAND_MEDICINES", "STAND_FOOD");
        foreach (var office in new[] { "CONSULTATION_01", "CONSULTATION_02", "RAY_01", "SURGERY_01" }) Hire(office);
    }
}

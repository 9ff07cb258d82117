using torvane.resources;
using torvane.test;

namespace torvane.buildings.test;

/// <summary>Examples of the building rules, with numbers. Each starts at time 0, with a main building of level 0.</summary>
public sealed partial class UnitTests : TestCase
{
    private BuildingsController controller = null!;
    private ResourcesWarehouse resources = null!;
    private BuildingStaticModel tavern = null!;

    public override void setup()
    {
        resources = new();
        controller = new();
        resources.Init(Fixture("torvane/buildings/test/resources.json"));
        controller.Init(Fixture("torvane/buildings/test/buildings.json"));
        controller.UpdateTime(0);
        controller.resources = resources;
        tavern = controller.GetTemplate("TAVERN")!;

        var main = controller.GetTemplate("MAIN_BUILDING")!;
        main.build_duration[0] = 0;
        controller.main_building_id = main.id;
        SetCostsOf(main);
        controller.Create("MAIN_BUILDING", main.id);
        controller.Create("BUILDERS_GUILD", controller.GetTemplate("BUILDERS_GUILD")!.id);
    }

    /// <summary>Sets the resources to exactly what it costs to create the building.</summary>
    private void SetCostsOf(BuildingStaticModel template)
    {
        resources.Set(template.build_resource_1[0], template.build_cost_1[0]);
        resources.Set(template.build_resource_2[0], template.build_cost_2[0]);
    }

    /// <summary>Sets cost and duration of a level of the tavern. If gold is null, its second cost stays unchanged.</summary>
    private void TavernStep(int step, int seconds, int wood, int? gold = null, int most = 1)
    {
        tavern.build_duration[step] = seconds;
        tavern.max_per_main_building_level[step] = most;
        tavern.build_cost_1[step] = wood;
        tavern.build_resource_1[step] = "wood";
        if (gold is { } amount)
        {
            tavern.build_cost_2[step] = amount;
            tavern.build_resource_2[step] = "gold";
        }
    }

    /// <summary>Sets the amounts of resources, written as "wood 150, gold 15".</summary>
    private void Set(string amounts)
    {
        foreach (var amount in amounts.Split(", "))
            resources.Set(NameOf(amount), int.Parse(amount[NameOf(amount).Length..]));
    }

    private static string NameOf(string amount) => amount[..amount.IndexOf(' ')];

    private void Holds(string amounts) =>
        Equal(amounts, string.Join(", ", amounts.Split(", ").Select(NameOf).Select(name => $"{name} {resources.Get(name)}")));

    private void Stands(string id, int level) => Equal((level, 0), StateOf(id));

    private void Builds(string id, int level) => Equal((level, 1), StateOf(id));

    private (int Level, int IsBuilding) StateOf(string id) =>
        controller.GetData(id) is { } building ? (building.level, building.bIsBuilding) : throw new FailedAssertion($"no {id}");

    private void Stores(string id, int amount) => Equal(amount, controller.GetData(id)!.storedResources);
}

using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Kit;

/// <summary>The rules of building read each of these lists at any level, so none may be empty.</summary>
public sealed class BuildingsCheck(JObject buildings) : IContentCheck
{
    private static readonly string[] s_lists =
    [
        "build_resource_1", "build_cost_1", "build_resource_2", "build_cost_2", "build_duration", "experience_reward",
        "max_per_main_building_level", "resource_produced", "resource_production", "resource_storage", "boost_cost",
    ];

    public BuildingsCheck() : this((JObject)KitTables.Read()["buildings"]!) { }

    public void Run(ContentReport report)
    {
        foreach (var (id, row) in buildings)
            foreach (var list in s_lists)
                if (row![list] is not JArray { Count: > 0 }) report.Fault("src/Kit/tables/buildings.json", row, $"{id} lacks {list}");
    }
}

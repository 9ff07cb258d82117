using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>The rules of building read each of these lists at any level, so none may be empty.</summary>
public sealed class BuildingRowsCheck : IContentCheck
{
    private const string File = "tables/buildings.json";

    private static readonly string[] s_lists =
    [
        "build_resource_1", "build_cost_1", "build_resource_2", "build_cost_2", "build_duration", "experience_reward",
        "max_per_main_building_level", "resource_produced", "resource_production", "resource_storage", "boost_cost",
    ];

    public void Run(ContentReport report)
    {
        foreach (var row in (report.Read(File) as JObject)?.Properties() ?? [])
            foreach (var list in s_lists)
                if (row.Value[list] is not JArray { Count: > 0 }) report.Fault(File, row, $"{row.Name} lacks {list}");
    }
}

using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Game;

/// <summary>Chooses the look of a shelf by how full it is, from a table in the settings.</summary>
public sealed class WarehouseLooks
{
    public const string File = "settings/warehouse.json";

    private readonly Dictionary<string, Look[]> _looks = [];
    private readonly Log _log;

    public WarehouseLooks(World world) : this(JsonConvert.DeserializeObject<Row[]>(world.Content.ReadText(File) ?? "") ?? [], world.Log) { }

    /// <summary>If several rows are for the same kind of paper, logs an error and uses the first one.</summary>
    public WarehouseLooks(IEnumerable<Row> rows, Log log)
    {
        _log = log;
        foreach (var row in rows)
            if (!_looks.TryAdd(row.resourceId, row.looks)) log.Error($"{File} has two rows for {row.resourceId}");
    }

    /// <summary>
    /// Returns the <see cref="Look.visualPrefab"/> for a shelf that is this full, from 0 to 1. If this kind of paper has no looks, logs an error
    /// and returns null.
    /// </summary>
    public string? GetWarehouseShelvesPrefabSufix(string resourceId, float occupancyRatio)
    {
        var looks = _looks.GetValueOrDefault(resourceId);
        if (looks is null || looks.Length == 0)
        {
            _log.Error($"{File} has no looks for {resourceId}");
            return null;
        }
        for (var i = looks.Length - 1; i >= 0; i--)
            if (looks[i].minOccupancy <= occupancyRatio) return looks[i].visualPrefab;
        _log.Warning($"Could not found any visual upgrade for occupancy: {occupancyRatio}, will return the first available");
        return looks[0].visualPrefab;
    }

    /// <summary>The looks of a shelf for one kind of paper or goods, from the emptiest to the fullest.</summary>
    public sealed record Row(string resourceId, Look[] looks);

    /// <param name="minOccupancy">How full the shelf must be for this look: 0 is empty, 1 is full.</param>
    /// <param name="visualPrefab">End of the name of a template in <see cref="ZoneLooks.Shelves"/>, such as "01".</param>
    public sealed record Look(float minOccupancy, string visualPrefab);
}

/// <summary>Checks that each look in the table of <see cref="WarehouseLooks"/> has a model.</summary>
internal sealed class ShelfLooksCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        ZoneLooks.Register(report.World.Templates);
        const string folder = $"{ZoneLooks.Shelves}/";
        var models = report.World.Templates.Paths.Where(path => path.StartsWith(folder)).Select(path => path[folder.Length..]).ToList();
        foreach (var row in report.Read(WarehouseLooks.File) ?? new JArray())
            foreach (var look in row["looks"] ?? new JArray())
            {
                var name = $"{row["resourceId"]}_{look["visualPrefab"]}";
                if (models.Contains(name)) continue;
                report.Fault(WarehouseLooks.File, look,
                    $"resourceId and visualPrefab are {name}, but must be one of {string.Join(", ", models.Order())}");
            }
    }
}

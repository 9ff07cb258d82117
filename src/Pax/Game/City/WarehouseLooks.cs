using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Game;

/// <summary>How full shelves look, from how much of them is filled.</summary>
public sealed class WarehouseLooks
{
    public const string File = "settings/warehouse.json";

    private readonly Dictionary<string, Look[]> _looks = [];
    private readonly Log _log;

    /// <summary>How shelves with one kind of paper look, from the emptiest to the fullest.</summary>
    public sealed record Row(string resourceId, Look[] looks);

    /// <param name="minOccupancy">From 0 to 1.</param>
    public sealed record Look(float minOccupancy, string visualPrefab);

    public WarehouseLooks(World world) : this(JsonConvert.DeserializeObject<Row[]>(world.Content.ReadText(File) ?? "") ?? [], world.Log) { }

    /// <summary>Of two rows for one paper the first one holds.</summary>
    public WarehouseLooks(IEnumerable<Row> rows, Log log)
    {
        _log = log;
        foreach (var row in rows)
            if (!_looks.TryAdd(row.resourceId, row.looks)) log.Error($"{File} has two rows for {row.resourceId}");
    }

    /// <summary>None, and a logged error, for a paper without looks: then the shelves stay as they are.</summary>
    public string? GetWarehouseShelvesPrefabSufix(string resourceId, float occupancyRatio)
    {
        if (_looks.GetValueOrDefault(resourceId) is not [var first, ..] looks)
        {
            _log.Error($"{File} has no looks for {resourceId}");
            return null;
        }
        for (var i = looks.Length - 1; i >= 0; i--)
            if (looks[i].minOccupancy <= occupancyRatio) return looks[i].visualPrefab;
        _log.Warning($"Could not found any visual upgrade for occupancy: {occupancyRatio}, will return the first available");
        return first.visualPrefab;
    }
}

/// <summary>Each look of the shelves has a model.</summary>
internal sealed class ShelfLooksCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        ZoneLooks.Register(report.World.Templates);
        const string folder = $"{ZoneLooks.Shelves}/";
        var models = report.World.Templates.Paths.Where(path => path.StartsWith(folder)).Select(path => path[folder.Length..]).ToList();
        foreach (var row in report.Read(WarehouseLooks.File) ?? new JArray())
            foreach (var look in row["looks"] ?? new JArray())
                if ($"{row["resourceId"]}_{look["visualPrefab"]}" is var name && !models.Contains(name))
                    report.Fault(WarehouseLooks.File, look,
                        $"resourceId and visualPrefab are {name}, but must be one of {string.Join(", ", models.Order())}");
    }
}

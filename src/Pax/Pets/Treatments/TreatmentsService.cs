using Pax.Engine;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Pets;

/// <summary>What an animal's trouble is, and the papers that it takes to get it out.</summary>
public sealed class TreatmentModel(TreatmentStaticModel staticModel, Dictionary<string, int> requiredMaterials)
{
    private readonly List<string> _visitedRoomElements = [];

    public readonly TreatmentStaticModel StaticModel = staticModel;
    public Dictionary<string, int> RequiredMaterials { get; } = new(requiredMaterials);
    public IReadOnlyList<string> VisitedRoomElements => _visitedRoomElements;

    public void VisitRoomElement(string roomElement)
    {
        if (!_visitedRoomElements.Contains(roomElement)) _visitedRoomElements.Add(roomElement);
    }
}

/// <summary>Draws the case that an animal brings: the better known the practice, the harder ones come.</summary>
public sealed class TreatmentsService(PaxGameStaticModel data, ReputationSystem reputation, World world)
{
    private TreatmentGroupStaticModel? Group => ReputationRows.Choose(
        data.treatmentGroups.Values, group => group.maxVisualReputationLevel, reputation.GetReputationLevel().visualLevel);

    /// <summary>Whether some of the cases that come today take that paper.</summary>
    public bool MayNeed(string document) => Group?.treatmentConfigs
        .Any(name => data.GetTreatmentConfigsStaticModel(name)?.materialIds.Contains(document) == true) == true;

    /// <summary>None when the tables have no case to draw.</summary>
    /// <param name="canBe">Which kinds it may be; all of them without.</param>
    public TreatmentModel? GenerateTreatment(Predicate<string>? canBe = null)
    {
        if (Group is not { } group)
        {
            world.Log.Error(
                $"Could not find any TreatmentGroup for visualReputationLevel = {reputation.GetReputationLevel().visualLevel}");
            return null;
        }
        var count = Math.Min(group.treatmentConfigs.Length, group.weights.Length);
        if (group.treatmentConfigs.Length != group.weights.Length)
            world.Log.Error($"group {group.id} mismatch: treatmentConfigs.Length = {group.treatmentConfigs.Length}, "
                + $"weights.Length = {group.weights.Length}");
        var weights = canBe is null ? group.weights : [.. group.weights.Take(count).Select((weight, i) =>
            canBe(data.GetTreatmentConfigsStaticModel(group.treatmentConfigs[i])?.treatmentId ?? "") ? weight : 0)];
        if (canBe is not null && weights.Sum() <= 0) return null;
        var drawn = Math.Min(RandomUtils.GetRandomIndexUsingWeightArray(weights, world.Random), count - 1);
        if (drawn >= 0 && data.GetTreatmentConfigsStaticModel(group.treatmentConfigs[drawn]) is { } config
            && data.GetTreatmentModel(config.treatmentId) is { } treatment)
            return new TreatmentModel(treatment, MaterialsOf(config));
        world.Log.Error($"group {group.id} names a case that isn't there");
        return null;
    }

    /// <summary>The greatest amount is never drawn, unless it is the least one too.</summary>
    private Dictionary<string, int> MaterialsOf(TreatmentConfig config)
    {
        var materials = new Dictionary<string, int>();
        var count = Math.Min(config.materialIds.Length, Math.Min(config.minAmounts.Length, config.maxAmounts.Length));
        for (var i = 0; i < count; i++)
            materials[config.materialIds[i]] = world.Random.Int(config.minAmounts[i], config.maxAmounts[i]);
        return materials;
    }
}

/// <summary>Tables with a row for each stretch of reputation.</summary>
public static class ReputationRows
{
    /// <summary>
    /// The first row that reaches as far as the player has come; beyond them all the last. Levels as the player reads them.
    /// </summary>
    public static T? Choose<T>(IEnumerable<T> rows, Func<T, int> maxVisualLevelOf, int visualLevel) where T : class
    {
        var ordered = rows.OrderBy(row => Math.Max(1, maxVisualLevelOf(row))).ToList();
        return ordered.Find(row => Math.Max(1, maxVisualLevelOf(row)) >= visualLevel) ?? ordered.LastOrDefault();
    }
}

namespace torvane.buildings;

/// <summary>
/// Defines a kind of building. What a build step costs, takes and gives is read at the level that the step leads to;
/// what a building makes, holds and pays for a boost, at the level it has.
/// </summary>
public sealed class BuildingStaticModel
{
    public string id = null!;
    public string? name;
    public int width;
    public int height;
    public string? category;
    public string? worker_required;
    public string[] build_resource_1 = null!;
    public int[] build_cost_1 = null!;
    public string[] build_resource_2 = null!;
    public int[] build_cost_2 = null!;
    /// <summary>Seconds: 0 finishes a step at once, a negative number forbids it.</summary>
    public int[] build_duration = null!;
    public int[] experience_reward = null!;
    public int[]? main_building_requeriment;
    public int[] max_per_main_building_level = null!;
    public string[] resource_produced = null!;
    /// <summary>Units an hour; a building that makes 0 is a store for its resource.</summary>
    public int[] resource_production = null!;
    public int[] resource_storage = null!;
    public int[] boost_cost = null!;
    /// <summary>Seconds.</summary>
    public int boost_duration;
    public double boost_factor;
    /// <summary>False when the building's stock and the warehouse share the building's storage.</summary>
    public bool produce_when_full;

    internal (string Resource, int Amount)[] Costs(int step) =>
    [
        (At(build_resource_1, step), At(build_cost_1, step)),
        (At(build_resource_2, step), At(build_cost_2, step)),
    ];

    internal (string Resource, int PerHour, int Storage) Output(int level)
    {
        level = Math.Clamp(level, 0, resource_production.Length - 1);
        return (At(resource_produced, level), resource_production[level], At(resource_storage, level));
    }

    /// <summary>The entry for a level; below the first level the first, beyond the last the last.</summary>
    internal static T At<T>(T[] levels, int level) => levels[Math.Clamp(level, 0, levels.Length - 1)];
}

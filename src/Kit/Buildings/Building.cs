using torvane.buildings;

namespace Torvane.Core;

/// <summary>A building of the player: the designers' template together with the player's record.</summary>
public class Building
{
    public delegate Building Factory(BuildingStaticModel template, BuildingDynamicModel data);

    public Building(BuildingStaticModel template, BuildingDynamicModel data) => Init(template, data);

    public BuildingStaticModel Template { get; private set; } = null!;
    public BuildingDynamicModel Data { get; private set; } = null!;

    public string Id => Data.id;
    public string TemplateId => Template.id;
    public int Level => Data.level;
    public int StoredResources => Data.storedResources;
    public int LastProductionTime => Data.lastProductionTime;
    public int StartBuildTime => Data.startBuildTime;
    public bool IsBuilding => Data.bIsBuilding != 0;
    public bool IsBoosted => Data.bIsBoosted != 0;
    public int BoostStartTime => Data.boostStartTime;

    public string? Name => Template.name;
    public int Width => Template.width;
    public int Height => Template.height;
    public string? Category => Template.category;
    public string? WorkerRequired => Template.worker_required;
    public int MaxLevel => Template.build_duration.Length - 1;
    public int BoostDuration => Template.boost_duration;
    public double BoostFactor => Template.boost_factor;

    public virtual void Init(BuildingStaticModel template, BuildingDynamicModel data)
    {
        Template = template;
        Data = data;
    }

    // A level below the first one reads the first value of the list, and a level above the last one reads the last value.
    public int GetBuildDuration(int level) => At(Template.build_duration, level);
    public int GetExperienceReward(int level) => At(Template.experience_reward, level);
    public int GetMainBuildingRequirement(int level) => Template.main_building_requeriment is { } required ? At(required, level) : 0;
    public int GetMaxPerMainBuildingLevel(int mainBuildingLevel) => At(Template.max_per_main_building_level, mainBuildingLevel);
    public string GetResourceProduced(int level) => At(Template.resource_produced, level);
    public int GetResourceProduction(int level) => At(Template.resource_production, level);
    public int GetResourceStorage(int level) => At(Template.resource_storage, level);
    public int GetBoostCost(int level) => At(Template.boost_cost, level);

    public string GetBuildResource(int level, int resourceIndex) => resourceIndex switch
    {
        0 => At(Template.build_resource_1, level),
        1 => At(Template.build_resource_2, level),
        _ => "none",
    };

    public int GetBuildCost(int level, int resourceIndex) => resourceIndex switch
    {
        0 => At(Template.build_cost_1, level),
        1 => At(Template.build_cost_2, level),
        _ => 0,
    };

    private static T At<T>(T[] values, int level) => values[Math.Clamp(level, 0, values.Length - 1)];
}

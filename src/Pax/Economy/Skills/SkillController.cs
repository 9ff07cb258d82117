using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>One skill: how many uses the player has, and what is left of the one that runs.</summary>
public sealed class SkillController(SkillStaticModel staticModel)
{
    /// <summary>What the tables call skills that last for a while, and those that act at once.</summary>
    public const string TIME = nameof(TIME), INSTANT = nameof(INSTANT);

    public SkillStaticModel StaticModel => staticModel;
    public int Charges { get; private set; }

    /// <summary>In seconds.</summary>
    public float RemainingTime { get; private set; }
    public bool IsActive => RemainingTime > 0;
    public bool CanActivate => Charges > 0 && !IsActive;

    /// <summary>From 1 down to 0.</summary>
    public float RemainingEffect => IsActive ? Math.Min(1, RemainingTime / staticModel.duration) : 0;

    /// <summary>Tells nobody and saves nothing: whoever gives it does.</summary>
    public void Add(int amount) => Charges += amount;

    internal void Use()
    {
        Charges--;
        if (staticModel.controllerType == TIME) RemainingTime = staticModel.duration;
    }

    /// <summary>True in the step that ends it.</summary>
    internal bool Tick(float seconds)
    {
        if (!IsActive) return false;
        RemainingTime -= seconds;
        return !IsActive;
    }

    internal SkillPersistentModel Save() => new()
    {
        skillId = staticModel.id, charges = Charges,
        activations = IsActive ? [new SkillActivationPersistentModel { remainingCharges = RemainingTime }] : [],
    };

    internal void Load(SkillPersistentModel record)
    {
        Charges = record.charges;
        RemainingTime = staticModel.controllerType == TIME ? record.activations?.LastOrDefault()?.remainingCharges ?? 0 : 0;
    }
}

/// <summary>Nobody counts yet how often a skill has helped, so none can end by that.</summary>
internal sealed class SkillsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        const string file = "tables/skills.json";
        foreach (var (id, row) in report.Read(file) as JObject ?? [])
            if ((string?)row!["controllerType"] is not (SkillController.TIME or SkillController.INSTANT))
                report.Fault(file, row, $"{id} must last for a time, or act at once");
    }
}

/// <summary>The skills, as they are saved.</summary>
public sealed class SkillsSystemPersistentModel
{
    public List<SkillPersistentModel> skills = [];
}

public sealed class SkillPersistentModel
{
    public string skillId = "";
    public int charges;
    public List<SkillActivationPersistentModel>? activations;
}

public sealed class SkillActivationPersistentModel
{
    /// <summary>The seconds that are left.</summary>
    public float remainingCharges;
}

namespace Torvane.Pax.Economy;

/// <summary>One skill: how many uses the player has, and what is left of the one that runs.</summary>
public sealed class SkillController(SkillStaticModel staticModel)
{
    /// <summary>What the tables call skills that last a while, that help so many times, and that act at once.</summary>
    public const string TIME = nameof(TIME), CHARGES = nameof(CHARGES), INSTANT = nameof(INSTANT);

    public SkillStaticModel StaticModel => staticModel;
    public int Charges { get; private set; }

    /// <summary>Of the use that runs: seconds, or how often it still helps.</summary>
    public float RemainingCharges { get; private set; }
    public bool IsActive => RemainingCharges > 0;
    public bool CanActivate => Charges > 0 && !IsActive;

    /// <summary>From 1 down to 0.</summary>
    public float RemainingEffect => IsActive ? Math.Min(1, RemainingCharges / MaxCharges) : 0;

    private float MaxCharges => staticModel.controllerType switch
    {
        TIME => staticModel.duration,
        CHARGES => staticModel.value,
        _ => 0,
    };

    /// <summary>Tells nobody and saves nothing: whoever gives it does.</summary>
    public void Add(int amount) => Charges += amount;

    internal void Use()
    {
        Charges--;
        RemainingCharges = MaxCharges;
    }

    /// <summary>True in the step that ends it.</summary>
    internal bool Tick(float seconds) => staticModel.controllerType == TIME && Spend(seconds);

    /// <summary>It has helped once more; true for the last time.</summary>
    internal bool EffectApplied() => staticModel.controllerType == CHARGES && Spend(1);

    private bool Spend(float amount)
    {
        if (!IsActive) return false;
        RemainingCharges -= amount;
        return !IsActive;
    }

    internal SkillPersistentModel Save() => new()
    {
        skillId = staticModel.id, charges = Charges,
        activations = IsActive ? [new SkillActivationPersistentModel { remainingCharges = RemainingCharges }] : [],
    };

    internal void Load(SkillPersistentModel record)
    {
        Charges = record.charges;
        RemainingCharges = MaxCharges > 0 ? record.activations?.LastOrDefault()?.remainingCharges ?? 0 : 0;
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
    /// <summary>Seconds, or how often it still helps.</summary>
    public float remainingCharges;
}

namespace Torvane.Pax.Economy;

/// <summary>One skill: how many uses the player has, and what is left of the one that runs.</summary>
public sealed class SkillController(SkillStaticModel staticModel)
{
    public const string CHARGES = nameof(CHARGES), TIME = nameof(TIME), INSTANT = nameof(INSTANT);

    public SkillStaticModel StaticModel => staticModel;
    public int Charges { get; private set; }
    public bool IsActive { get; private set; }
    public bool CanActivate => Charges > 0 && !IsActive;

    /// <summary>Seconds, or cases that it still helps with.</summary>
    public float RemainingCharges { get; private set; }

    /// <summary>From 1 down to 0.</summary>
    public float RemainingEffect => IsActive ? Math.Clamp(RemainingCharges / Full, 0, 1) : 0;

    private float Full => staticModel.controllerType switch
    {
        TIME => staticModel.duration,
        CHARGES => staticModel.value,
        _ => 1,
    };

    /// <summary>Tells nobody and saves nothing: whoever gives it does.</summary>
    public void Add(int amount) => Charges += amount;

    /// <summary>It has helped once. One that lasts for a while doesn't count that.</summary>
    public void EffectApplied()
    {
        if (staticModel.controllerType != TIME) RemainingCharges--;
    }

    internal void Use()
    {
        Charges--;
        (IsActive, RemainingCharges) = (true, Full);
    }

    /// <summary>True in the step that ends it.</summary>
    internal bool Tick(float seconds)
    {
        if (!IsActive) return false;
        if (staticModel.controllerType == TIME) RemainingCharges -= seconds;
        IsActive = RemainingCharges > 0;
        return !IsActive;
    }

    internal SkillPersistentModel Save() => new()
    {
        skillId = staticModel.id, charges = Charges,
        activations = IsActive ? [new SkillActivationPersistentModel { remainingCharges = RemainingCharges }] : [],
    };

    /// <summary>What acts at once has acted by then.</summary>
    internal void Load(SkillPersistentModel record)
    {
        Charges = record.charges;
        IsActive = record.activations is { Count: > 0 } && staticModel.controllerType != INSTANT;
        if (IsActive) RemainingCharges = record.activations![^1].remainingCharges;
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
    public float remainingCharges;
}

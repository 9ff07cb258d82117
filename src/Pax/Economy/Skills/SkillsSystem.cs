using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

namespace Torvane.Pax.Economy;

/// <summary>The skills that the player can use, in the order of the tables.</summary>
public interface ISkillsSystem
{
    /// <summary>One began or ended.</summary>
    event Action? RunningSkillsChanged;

    IReadOnlyList<SkillController> Skills { get; }
    SkillController? Find(string skillId);

    /// <summary>False without a use, or while it runs.</summary>
    bool TryActivate(SkillController skill);

    /// <summary>It has helped somebody. One that counts that may be over now.</summary>
    void EffectApplied(SkillController skill);
}

public sealed class SkillsSystem(PaxGameStaticModel data, ISoundService sounds, World world, IPaxAnalyticsService analytics)
    : ISkillsSystem
{
    private readonly List<SkillController> _skills = [];

    [Inject] private readonly PaxSkillApplicatorService _applicator = null!;
    [Inject] private readonly IGameplayEventsListener _events = null!;

    public event Action? RunningSkillsChanged;

    public IReadOnlyList<SkillController> Skills => _skills;

    public void Initialize()
    {
        _skills.Clear();
        _skills.AddRange(data.skills.Values.Select(row => new SkillController(row)));
        TellChange();
    }

    public void Tick(float deltaTime)
    {
        var hasChanged = false;
        foreach (var skill in _skills) hasChanged |= skill.Tick(deltaTime);
        if (hasChanged) TellChange();
    }

    public SkillController? Find(string skillId) => _skills.Find(skill => skill.StaticModel.id == skillId);

    public bool TryActivate(SkillController skill)
    {
        if (!skill.CanActivate) return false;
        skill.Use();
        _applicator.ApplySkill(skill);
        TellChange();
        sounds.PlaySound(PaxSounds.SKILL_CASTED);
        _events.OnSkillActivated();
        _events.OnSkillUsed(skill.StaticModel.id);
        analytics.SendPaxEvent(skill.StaticModel.id, [AnalyticsConstants.CAT_SKILLS, "Use"]);
        return true;
    }

    public void EffectApplied(SkillController skill)
    {
        if (skill.EffectApplied()) TellChange();
    }

    public SkillsSystemPersistentModel GeneratePersistentData() => new() { skills = _skills.ConvertAll(skill => skill.Save()) };

    /// <summary>Each goes on with what it had left.</summary>
    public void LoadPersistentData(SkillsSystemPersistentModel record)
    {
        foreach (var saved in record.skills) Find(saved.skillId)?.Load(saved);
        TellChange();
    }

    private void TellChange() => world.Log.Tell(RunningSkillsChanged, static listener => listener(), "A change of skills");
}

/// <summary>What a skill that runs does to work and pay. Each job asks in every frame, so the answers lie ready.</summary>
public sealed class SkillService
{
    private readonly SkillController?[] _running = new SkillController?[Enum.GetValues<eSkillType>().Length];
    private readonly ISkillsSystem _skills;

    public SkillService(ISkillsSystem skills)
    {
        _skills = skills;
        skills.RunningSkillsChanged += Refresh;
        Refresh();
    }

    /// <summary>Of two that do the same, the first in the table counts.</summary>
    public SkillController? SearchActiveSkill(eSkillType type) => _running[(int)type];

    /// <summary>1 while none runs.</summary>
    public float GetFactor(eSkillType type) => SearchActiveSkill(type)?.StaticModel.bonus ?? 1;

    /// <summary>Whoever has worked or earned by such a skill says so.</summary>
    public void EffectApplied(eSkillType type)
    {
        if (SearchActiveSkill(type) is { } skill) _skills.EffectApplied(skill);
    }

    private void Refresh()
    {
        Array.Clear(_running);
        foreach (var skill in _skills.Skills)
            if (skill.IsActive) _running[(int)skill.StaticModel.type] ??= skill;
    }
}

/// <summary>Prizes and purchases give uses of a skill; they call them consumables.</summary>
public interface IConsumableClaimService
{
    /// <param name="from">What it comes out of, if the player sees that.</param>
    void ClaimConsumable(string consumableId, int amount, Area? from = null);
}

public sealed class ConsumableClaimService(
    ISkillsSystem skills, IResourcesEffectsService effects, World world) : IConsumableClaimService
{
    /// <summary>There are more uses.</summary>
    public event Action? Claimed;

    public void ClaimConsumable(string consumableId, int amount, Area? from)
    {
        if (skills.Find(consumableId) is not { } skill)
        {
            world.Log.Error($"could not find any consumable with id = {consumableId}");
            return;
        }
        skill.Add(amount);
        world.Log.Tell(Claimed, static listener => listener(), consumableId);
        effects.ShowConsumableParticles(skill.StaticModel.iconName, amount, from);
    }
}

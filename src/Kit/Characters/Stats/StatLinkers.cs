namespace Torvane.RPG.Stats.Linking;

public interface IStatLinkable
{
    void AddLinker(StatLinker? linker);
    void RemoveLinker(StatLinker? linker);
    void ClearLinkers();
}

/// <summary>
/// Adds a part of another stat to a stat. The part is computed again whenever the current value of the target is recomputed, not when the other stat
/// changes.
/// </summary>
public abstract class StatLinker(IStat stat, EStatValueType valueType)
{
    public IStat Stat => stat;
    public EStatValueType valueType { get; } = valueType;

    public abstract void ApplyTo(Stat statToApply);
    public abstract void UnApplyFrom(Stat statToApply);
}

public sealed class RatioBasedLinker(IStat stat, float ratio, EStatValueType valueType) : StatLinker(stat, valueType)
{
    public int Value => (int)(Stat.GetValue(valueType) * ratio);

    public override void ApplyTo(Stat statToApply) => Add(statToApply, Value);
    public override void UnApplyFrom(Stat statToApply) => Add(statToApply, -Value);

    private void Add(Stat target, int amount) => target.InternalSetValue(valueType, target.GetValue(valueType) + amount);
}

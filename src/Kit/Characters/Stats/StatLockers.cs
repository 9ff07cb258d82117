using R3;

namespace Torvane.RPG.Stats;

/// <summary>Keeps a stat within bounds: a modifier that would go beyond one is replaced by one that ends there.</summary>
public abstract class StatLockerDecorator(IStat statToDecorate) : IStat
{
    /// <summary>What was passed on in place of each modifier.</summary>
    private readonly Dictionary<StatModifier, List<StatModifier>> modifiers = [];

    public StatType Type => statToDecorate.Type;
    public float GetValue(EStatValueType valueType) => statToDecorate.GetValue(valueType);
    public float GetBaseValue() => statToDecorate.GetBaseValue();
    public float GetCurrentValue() => statToDecorate.GetCurrentValue();
    public void ClearModifiers() => statToDecorate.ClearModifiers();
    public Observable<float> Where(Func<float, bool> predicate) => statToDecorate.Where(predicate);
    public Observable<float> SubscribeOnValueChange() => statToDecorate.SubscribeOnValueChange();
    public Observable<float> OnValueDecreased() => statToDecorate.OnValueDecreased();

    public void AddModifier(StatModifier? modifier)
    {
        var current = GetCurrentValue();
        float? projected = modifier switch
        {
            AddStatModifier => current + modifier.value,
            MultiplyStatModifier => current + current * modifier.value,
            _ => null,
        };
        if (projected is { } result && FindBound(result) is { } bound)
        {
            var replacement = new AddStatModifier(
                modifier!.type, modifier.ID, bound - current, modifier.IsPermanent, EStatValueType.Modified);
            if (!modifiers.TryGetValue(modifier, out var replacements)) modifiers[modifier] = replacements = [];
            replacements.Add(replacement);
            modifier = replacement;
        }
        statToDecorate.AddModifier(modifier);
    }

    public void DeleteModifier(StatModifier modifier)
    {
        if (!modifiers.Remove(modifier, out var replacements)) statToDecorate.DeleteModifier(modifier);
        else foreach (var replacement in replacements) statToDecorate.DeleteModifier(replacement);
    }

    /// <summary>The bound that this value is beyond.</summary>
    protected abstract float? FindBound(float value);
}

/// <summary>Not above the value with equipment.</summary>
public sealed class MaxStatLockerDecorator(IStat statToDecorate) : StatLockerDecorator(statToDecorate)
{
    protected override float? FindBound(float value) => value > GetBaseValue() ? GetBaseValue() : null;
}

public sealed class MinStatLockerDecorator(IStat statToDecorate, float minValue) : StatLockerDecorator(statToDecorate)
{
    protected override float? FindBound(float value) => value < minValue ? minValue : null;
}

/// <summary>From 0 to the value with equipment.</summary>
public sealed class MaxAndMinStatLockerDecorator(IStat statToDecorate) : StatLockerDecorator(statToDecorate)
{
    protected override float? FindBound(float value) => value > GetBaseValue() ? GetBaseValue() : value < 0 ? 0 : null;
}

namespace Torvane.Stats;

/// <summary>Told what one value is made of. Nobody in this game listens.</summary>
public interface IStatEventsListener
{
    void OnStatModified(Stat stat);
    void OnStatModifierAdded(Stat stat, IStatModifier modifier);
    void OnStatModifierRemoved(Stat stat, IStatModifier modifier);
}

/// <summary>A number that is the sum of three: its own value, what was trained, and what others add to both.</summary>
public sealed class Stat
{
    private IStatEventsListener? _listener;

    public Stat() => Modifiers = new StatModifiersSubController(this);

    public float BaseValue { get; set { field = value; Recalculate(); } }
    public float TrainedValue { get; set { field = value; Recalculate(); } }
    public float TotalValue { get; private set; }
    public StatModifiersSubController Modifiers { get; }

    public void SetListener(IStatEventsListener? listener) => _listener = listener;
    public void Tick(float deltaTime) => Modifiers.Tick(deltaTime);

    /// <summary>In place of what this owner gave before.</summary>
    public void Set(object owner, float value)
    {
        Modifiers.RemoveModifier(owner);
        Modifiers.AddModifier(new StatFlatModifier(value, owner));
    }

    internal void OnModifiersChanged(IStatModifier modifier, bool isAdded)
    {
        Recalculate();
        if (isAdded) _listener?.OnStatModifierAdded(this, modifier);
        else _listener?.OnStatModifierRemoved(this, modifier);
    }

    private void Recalculate()
    {
        TotalValue = BaseValue + TrainedValue + Modifiers.CalculateTotalDelta();
        _listener?.OnStatModified(this);
    }
}

/// <summary>What others give to a value, some of it only for a while.</summary>
public sealed class StatModifiersSubController(Stat stat)
{
    private readonly List<IStatModifier> _modifiers = [];
    private readonly List<(IStatModifier Modifier, float RemainingTime)> _timed = [];

    /// <summary>Shares come before fixed amounts.</summary>
    public IReadOnlyList<IStatModifier> Modifiers => _modifiers;

    public void AddModifier(IStatModifier modifier)
    {
        var place = _modifiers.FindIndex(other => other.Priority > modifier.Priority);
        _modifiers.Insert(place < 0 ? _modifiers.Count : place, modifier);
        stat.OnModifiersChanged(modifier, isAdded: true);
    }

    public void AddTimedModifier(IStatModifier modifier, float seconds)
    {
        _timed.Add((modifier, seconds));
        AddModifier(modifier);
    }

    public void RemoveModifier(IStatModifier modifier)
    {
        _modifiers.Remove(modifier);
        stat.OnModifiersChanged(modifier, isAdded: false);
    }

    /// <summary>The first that this owner gave; nothing when there is none.</summary>
    public void RemoveModifier(object owner)
    {
        if (_modifiers.Find(modifier => ReferenceEquals(modifier.Owner, owner)) is { } found) RemoveModifier(found);
    }

    public void RemoveAll()
    {
        while (_modifiers.Count > 0) RemoveModifier(_modifiers[^1]);
    }

    public void Tick(float deltaTime)
    {
        for (var i = _timed.Count - 1; i >= 0; i--)
        {
            var (modifier, left) = _timed[i];
            _timed[i] = (modifier, left - deltaTime);
            if (left > deltaTime) continue;
            _timed.RemoveAt(i);
            RemoveModifier(modifier);
        }
    }

    public float CalculateTotalDelta()
    {
        var sum = 0f;
        foreach (var modifier in _modifiers) sum += modifier.CalculateValueDelta(stat);
        return sum;
    }

    public float CalculateTotalDeltaFromBase(float amount)
    {
        var sum = 0f;
        foreach (var modifier in _modifiers) sum += modifier.CalculateValueDeltaWithBase(amount);
        return sum;
    }
}

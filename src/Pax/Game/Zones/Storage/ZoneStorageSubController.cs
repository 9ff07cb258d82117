namespace Torvane.Pax.Game;

public interface IZoneStorageEventsListener
{
    void OnAddedElement(string elementId, int amount);
    void OnSubstractElement(string elementId, int amount);
    void OnClear();
    void OnCapacityChanged();
}

/// <summary>The papers and goods that lie in a zone. What its parts hold counts towards how full it is.</summary>
public sealed class ZoneStorageSubController(PaxZoneController zone, PaxBonusesService bonuses)
{
    private readonly Dictionary<string, int> _elements = [];
    private IZoneStorageEventsListener? _listener;

    public IReadOnlyDictionary<string, int> Elements => _elements;

    /// <summary>0 for any amount.</summary>
    public int Capacity => Math.Max(0, zone.model.template.baseCapacity + bonuses.GetTotalCapacityBonusAmount(zone.model.id));
    public bool IsEmpty => GetTotalStoredElements() == 0;
    public bool IsFull => Capacity is > 0 and var capacity && GetTotalStoredElements() >= capacity;
    public int StillAvailable => Capacity - GetTotalStoredElements();

    public int GetTotalStoredElements()
    {
        var total = Own;
        for (var i = 0; i < zone.Hierarchy.Children.Count; i++)
            if (zone.Hierarchy.Children[i] is PaxZoneController child) total += child.Storage.GetTotalStoredElements();
        return total;
    }

    public int GetTotalStoredElementsOfType(string elementId) => _elements.GetValueOrDefault(elementId);
    public bool HasElement(string elementId, int amount) => !IsEmpty && GetTotalStoredElementsOfType(elementId) >= amount;

    /// <summary>As much as fits; false when nothing does.</summary>
    public bool TryAddElement(string elementId, int amount)
    {
        if (IsFull) return false;
        if (Capacity is > 0 and var capacity) amount = Math.Min(amount, capacity - Own);
        _elements[elementId] = GetTotalStoredElementsOfType(elementId) + amount;
        _listener?.OnAddedElement(elementId, amount);
        return true;
    }

    public bool TryRemoveElement(string elementId, int amount)
    {
        if (!HasElement(elementId, amount)) return false;
        Take(elementId, amount);
        return true;
    }

    public int RemoveMaxElementsPossible(string elementId, int maxAmount)
    {
        var amount = Math.Min(GetTotalStoredElementsOfType(elementId), maxAmount);
        if (amount > 0) Take(elementId, amount);
        return Math.Max(0, amount);
    }

    public void RemoveAllElements()
    {
        _elements.Clear();
        _listener?.OnClear();
    }

    public void AddListener(IZoneStorageEventsListener listener) => _listener = listener;

    /// <summary>What was saved empty or broken is left out.</summary>
    public void LoadPersistentData(ZoneStoragePersistentModel record)
    {
        _elements.Clear();
        foreach (var (id, amount) in record.storedElements)
            if (amount > 0) _elements[id] = amount;
    }

    public ZoneStoragePersistentModel GeneratePersistentData() => new() { storedElements = new(_elements) };

    /// <summary>Nobody hears of it any more.</summary>
    public void Dispose()
    {
        _listener = null;
        _elements.Clear();
    }

    private int Own
    {
        get
        {
            var total = 0;
            foreach (var amount in _elements.Values) total += amount;
            return total;
        }
    }

    private void Take(string elementId, int amount)
    {
        if (_elements[elementId] > amount) _elements[elementId] -= amount;
        else _elements.Remove(elementId);
        _listener?.OnSubstractElement(elementId, amount);
    }
}

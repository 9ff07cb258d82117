namespace Torvane.Pax.Economy;

/// <summary>A room with bonuses of its own.</summary>
public interface IPaxImprovementZone
{
    StatsController<eBonusType> StatsController { get; }

    /// <summary>Furniture gives more: there may be new chairs, more room in the shelves, or fewer papers to wait for.</summary>
    void OnBonusChanged(eBonusType type);
}

/// <summary>A lawyer with her gifts, or the room where they count; without a lawyer there all are 0.</summary>
public interface IGifted { float GetAttributeBonus(string stat); }

/// <summary>Where a courier works, and the room that he fetches papers for next.</summary>
public interface ICourierZone { string? NextRequesterZoneId { get; } }

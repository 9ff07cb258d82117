namespace Torvane.Pax.Economy;

/// <summary>A room with bonuses of its own, which its furniture gives.</summary>
public interface IPaxImprovementZone
{
    StatsController<eBonusType> StatsController { get; }

    /// <summary>Called after furniture has changed this bonus, so that the room can add chairs or space on its shelves.</summary>
    void OnBonusChanged(eBonusType type);
}

/// <summary>A lawyer with her attributes, or an office, which has those of its lawyer. Without a lawyer all bonuses are 0.</summary>
public interface IHasAttributes { float GetAttributeBonus(string stat); }

/// <summary>A counter where a courier works. Its only member is the id of the room to which he now brings documents, or null.</summary>
public interface ICourierZone { string? NextRequesterZoneId { get; } }

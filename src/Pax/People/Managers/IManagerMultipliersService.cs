namespace Torvane.Pax.People;

/// <summary>What helpers add, by the kind of help: "Profits", "Capacity".</summary>
public interface IManagerMultipliersService
{
    float GetTotalMultiplier(string type);
    bool HasUnlocked(string type);
}

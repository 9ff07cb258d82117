namespace Torvane.Pax.Economy;

/// <summary>Counts what happens in the practice, under the names that goals ask for.</summary>
public sealed class PaxStatisticsService(StatisticsSystem statistics)
{
    public void OnZoneLevelUp(ZoneController zone) => statistics.SetInt(zone.model.id.ToUpperInvariant(), zone.model.level);
    public void OnStarsOnOfficeChange(string zoneId, int stars) => statistics.SetInt($"{zoneId}_STARS", stars);

    public void OnEmployeeHired(string employeeType) => statistics.AddInt($"{employeeType}_HIRED", 1);
    public void OnLawyerHired() => statistics.AddInt("VETERINARIAN_HIRED", 1);
    public void OnElementGenerated(string elementId, int amount) => statistics.AddInt($"{elementId}_GENERATED", amount);
    public void OnElementDelivered(string elementId, int amount) => statistics.AddInt($"{elementId}_DELIVERED", amount);

    public void OnInvestigationLevelUp(string id, int level) => statistics.SetInt(id.ToUpperInvariant(), level);
    public void OnReputationUpgrade(string id, int level) => statistics.SetInt(id.ToUpperInvariant(), level);

    /// <summary>Type and breed in capitals.</summary>
    public void OnPetHealed(string treatmentId, string type, string breed)
    {
        statistics.AddInt($"{treatmentId.ToUpperInvariant()}_HEALED", 1);
        statistics.AddInt($"{type}_HEALED", 1);
        statistics.AddInt($"{breed}_HEALED", 1);
        statistics.AddInt($"HEAL_{breed}", 1);
    }
}

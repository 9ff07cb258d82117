using static torvane.buildings.BuildingStaticModel;

namespace torvane.buildings;

/// <summary>
/// Production is settled when someone asks: it counts from the building's last production time to the present. What is not
/// a whole unit yet stays due, so it makes no difference how often someone asks.
/// </summary>
public partial class BuildingsController
{
    private const double SecondsPerHour = 3600;

    public static double CalculateRegularProduction(double production, int lastCollectionTime, int currentTime) =>
        (currentTime - lastCollectionTime) / SecondsPerHour * production;

    /// <summary>What a boost adds to the regular production.</summary>
    public static double CalculateBoostedProduction(
        double production, int lastCollectionTime, int boostStartTime, int boostDuration, double boostFactor, int currentTime)
    {
        var boostEnd = (long)boostStartTime + boostDuration;
        var boosted = Math.Min(boostEnd, currentTime) - Math.Max(lastCollectionTime, boostStartTime);
        return boosted > 0 ? (boostFactor - 1) * (boosted / SecondsPerHour * production) : 0;
    }

    public static double CalculateProduction(
        double production, int lastCollectionTime, int boostStartTime, int boostDuration, double boostFactor, int currentTime) =>
        CalculateRegularProduction(production, lastCollectionTime, currentTime)
        + CalculateBoostedProduction(production, lastCollectionTime, boostStartTime, boostDuration, boostFactor, currentTime);

    /// <summary>Sums up the storage of the finished buildings that only store the resource.</summary>
    public virtual int CalculateMaxCapacity(string resource) => Total(
        from placed in Placed()
        where placed.Building.level >= 0
        let output = placed.Template.Output(placed.Building.level)
        where output.Resource == resource && output.PerHour == 0
        select output.Storage);

    /// <summary>Sums up what the buildings hold of the resource and nobody has collected.</summary>
    public virtual int CalculateCurrentAmount(string resource) => Total(
        from placed in Placed()
        where At(placed.Template.resource_produced, placed.Building.level) == resource
        select placed.Building.storedResources);

    public virtual int ProduceResources(string id) => ProduceResourcesInternal(id);

    /// <summary>For buildings that fill up their own storage, whatever the warehouse holds.</summary>
    public virtual int ProduceResourcesInternal(string id, bool recordOperation = true)
    {
        if (!Find(id, out var building, out var template)) return 0;
        if (!template.produce_when_full) return Refuse(GenerateInvalidOperationError(id, template.id, time), 0);
        if (!IsStanding(building)) return Refuse(GenerateInvalidStateError(id, template.id), 0);

        var output = template.Output(building.level);
        if (output.PerHour <= 0) return Refuse(GenerateNoProductionError(id, template.id, time), 0);

        var due = UnitsDue(building, template, output.PerHour);
        if (!(Smooth(due) > 0))
        {
            lastOperation = Success(id, template.id, [(output.Resource, 0)]);
            return 0;
        }

        // Below zero when the building holds more than it may: what is too much is due again.
        var produced = (int)Math.Min(Math.Floor(Smooth(due)), (double)output.Storage - building.storedResources);
        StoreProduced(building, produced, due, output.PerHour);
        UpdateBoostStateInternal(id, false);
        if (recordOperation) lastOperation = Success(id, template.id, [(output.Resource, output.PerHour)]);
        return produced;
    }

    internal static bool IsStanding(BuildingDynamicModel building) => building.bIsBuilding != 1 && building.level >= 0;

    private double UnitsDue(BuildingDynamicModel building, BuildingStaticModel template, int perHour)
    {
        var isSettled = building.lastProductionTime == building.settledProductionTime;
        var (before, since) = isSettled ? (building.unitsDue, building.settledTime) : (0, building.lastProductionTime);

        return before + CalculateProduction(
            perHour, since, building.boostStartTime, template.boost_duration, template.boost_factor, time);
    }

    /// <summary>
    /// Sums of parts of a unit may lie a hair below the whole one. Only whoever asks for whole units rounds them: a rounded rest, kept,
    /// would be too small the next time.
    /// </summary>
    internal static double Smooth(double units) => Math.Round(units, 9);

    private void StoreProduced(BuildingDynamicModel building, int produced, double due, int perHour)
    {
        var secondsPerUnit = Math.Ceiling(SecondsPerHour / perHour);
        building.storedResources += produced;
        building.lastProductionTime = time - (int)Math.Floor((Smooth(due) - produced) * secondsPerUnit);
        building.unitsDue = due - produced;
        building.settledTime = time;
        building.settledProductionTime = building.lastProductionTime;
    }

    public virtual int ProduceCombinedResources(string id) => ProduceCombinedResourcesInternal(id);

    /// <summary>For buildings whose stock shares their storage with what the warehouse holds.</summary>
    public virtual int ProduceCombinedResourcesInternal(string id, bool recordOperation = true)
    {
        if (GetData(id) is not { } building) return Refuse(GenerateMissingDataError(id, time), 0);
        if (!IsStanding(building)) return Refuse(GenerateInvalidStateError(id, building.templateId), 0);
        if (GetTemplate(building.templateId) is not { } template)
            return Refuse(GenerateMissingTemplateError(building.templateId, time), 0);

        var output = template.Output(building.level);
        if (output.PerHour < 1) return Refuse(GenerateNoProductionError(id, template.id, time), 0);
        if (template.produce_when_full) return Refuse(GenerateInvalidOperationError(id, template.id, time), 0);

        var due = UnitsDue(building, template, output.PerHour);
        if (!(Smooth(due) > 0))
        {
            lastOperation = Success(id, template.id, [(output.Resource, output.PerHour)]);
            return 0;
        }

        var free = (double)output.Storage - building.storedResources - resources.Get(output.Resource);
        var produced = (int)Math.Min(Math.Floor(Smooth(due)), free);
        if (produced > 0) StoreProduced(building, produced, due, output.PerHour);
        else produced = 0;
        UpdateBoostStateInternal(id, false);
        if (recordOperation) lastOperation = Success(id, template.id, [(output.Resource, produced)]);
        return produced;
    }

    public virtual bool UpdateLastProductionTime(string id) => UpdateLastProductionTimeInternal(id);

    /// <summary>Starts production anew: what was due is lost.</summary>
    public virtual bool UpdateLastProductionTimeInternal(string id, bool recordOperation = true)
    {
        if (!Find(id, out var building, out var template)) return false;
        var output = template.Output(building.level);
        if (output.PerHour <= 0) return Refuse(GenerateNoProductionError(id, template.id, time));

        building.lastProductionTime = time;
        if (recordOperation) lastOperation = Success(id, template.id, [(output.Resource, output.PerHour)]);
        return true;
    }

    public virtual int CollectResources(string id) => CollectResourcesInternal(id);

    /// <summary>Takes the building's stock into the warehouse. While full it made nothing, so its time starts anew.</summary>
    public virtual int CollectResourcesInternal(string id, bool recordOperation = true)
    {
        if (!Find(id, out var building, out var template)) return 0;

        var output = template.Output(building.level);
        var collected = building.storedResources;
        var held = template.produce_when_full ? collected : (long)collected + resources.Get(output.Resource);
        if (held >= output.Storage) building.lastProductionTime = time;
        building.storedResources = 0;
        resources.Store(output.Resource, collected);
        if (recordOperation) lastOperation = Success(id, template.id, [(output.Resource, collected)]);
        return collected;
    }

    /// <summary>In the way of its kind.</summary>
    public int ProduceAny(string id) => GetData(id) is { } building && GetTemplate(building.templateId) is { produce_when_full: true }
        ? ProduceResources(id) : ProduceCombinedResources(id);

    /// <summary>Makes what is due and takes all there is. False, with the reason, when it holds nothing and can't make anything.</summary>
    public bool TryCollect(string id, out int amount)
    {
        ProduceAny(id);
        var produced = lastOperation;
        amount = CollectResources(id);
        if (amount > 0 || produced is null or { success: true }) return true;
        lastOperation = produced;
        return false;
    }

    /// <summary>Room for a resource. Some have a little without any building.</summary>
    public int CapacityFor(string resource) =>
        Math.Max(CalculateMaxCapacity(resource), resources.GetDefinition(resource)?.min_warehouse_capacity ?? 0);

    public virtual int RemoveResources(string id, int amount) => RemoveResourcesInternal(id, amount);

    public virtual int RemoveResourcesInternal(string id, int amount, bool recordOperation = true)
    {
        if (!Find(id, out var building, out var template)) return 0;
        if (amount < 0) return Refuse(GenerateInvalidOperationError(id, template.id, time), 0);

        var removed = Math.Min(building.storedResources, amount);
        building.storedResources -= removed;
        var resource = template.Output(building.level).Resource;
        if (recordOperation) lastOperation = Success(id, template.id, [(resource, -removed)]);
        return removed;
    }

    public virtual bool BoostProduction(string id) => BoostProductionInternal(id);

    public virtual bool BoostProductionInternal(string id, bool recordOperation = true)
    {
        if (!Find(id, out var building, out var template)) return false;
        if (building.bIsBoosted == 1) return Refuse(GenerateInvalidOperationError(id, template.id, time));

        var premiumId = resources.GetPremiumId();
        var price = At(template.boost_cost, building.level);
        if (!resources.Spend(premiumId, price)) return Refuse(GenerateNoResourcesError(id, template.id, time));

        // What an earlier boost has made counts, though its time is forgotten from here on.
        var perHour = template.Output(building.level).PerHour;
        if (perHour > 0) StoreProduced(building, 0, UnitsDue(building, template, perHour), perHour);
        building.bIsBoosted = 1;
        building.boostStartTime = time;
        if (recordOperation) lastOperation = Success(id, template.id, [(premiumId, price)]);
        return true;
    }

    public virtual int CalculateRemainingBoostTime(string id)
    {
        if (!Find(id, out var building, out var template)) return 0;
        return (int)Math.Clamp(BoostEnd(building, template) - time, 0, int.MaxValue);
    }

    private static long BoostEnd(BuildingDynamicModel building, BuildingStaticModel template) =>
        (long)building.boostStartTime + template.boost_duration;

    public virtual bool UpdateBoostState(string id) => UpdateBoostStateInternal(id);

    /// <summary>Ends a boost that is over, or whose building is being built. Tells whether it is still on.</summary>
    public virtual bool UpdateBoostStateInternal(string id, bool recordOperation = true)
    {
        if (!Find(id, out var building, out var template)) return false;

        if (BoostEnd(building, template) < time || building.bIsBuilding == 1) building.bIsBoosted = 0;
        if (recordOperation) lastOperation = Success(id, template.id);
        return building.bIsBoosted == 1;
    }
}

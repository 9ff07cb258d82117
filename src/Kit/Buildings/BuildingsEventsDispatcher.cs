using Autofac;
using Pax.Engine;
using torvane;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Messaging;

namespace Torvane.Core;

public readonly record struct BuildingCreatedEvent(Building building) : IMessageBusEvent;
public readonly record struct BuildingFinishedEvent(Building building) : IMessageBusEvent;

/// <summary>
/// Once enabled, tells the bus about new buildings and ended builds, and ends a build whose time has run out.
/// </summary>
public sealed class BuildingsEventsDispatcher(
    World world, IWarehouse<Building> buildings, IMessageBus messageBus, IBuildingSystem buildingSystem)
    : IInitializable, ITickable
{
    /// <summary>Whether each known building was being built when it was last looked at.</summary>
    private readonly Dictionary<string, bool> _wasBuilding = [];
    private bool _isInitialized;
    private bool _isEnabled;
    private float _elapsed;

    /// <summary>Seconds between two looks.</summary>
    public float checkCycle = 1;

    public void Initialize()
    {
        if (_isInitialized) return;
        _isInitialized = true;
        Remember();
    }

    /// <summary>Whatever is there by now is no news: most of it came with the login.</summary>
    public void Enable()
    {
        Remember();
        _elapsed = 0;
        _isEnabled = true;
    }

    public void Disable() => _isEnabled = false;

    public void Tick()
    {
        if (!_isEnabled || !_isInitialized) return;
        if (_elapsed < checkCycle)
        {
            _elapsed += world.Clock.FrameSeconds;
            return;
        }
        _elapsed = 0;
        CheckForEvents();
    }

    public void CheckForEvents()
    {
        // A copy, since whoever hears of a building may add the next one.
        foreach (var building in buildings.ToArray())
        {
            if (!_wasBuilding.TryGetValue(building.Id, out var wasBuilding))
                messageBus.Notify(new BuildingCreatedEvent(building));
            else if (building.IsBuilding ? TryFinish(building) : wasBuilding)
                messageBus.Notify(new BuildingFinishedEvent(building));
            _wasBuilding[building.Id] = building.IsBuilding;
        }
    }

    private void Remember()
    {
        foreach (var building in buildings) _wasBuilding.TryAdd(building.Id, building.IsBuilding);
    }

    private bool TryFinish(Building building) =>
        buildingSystem.CalculateBuildRemainingTime(building.Id, building.Level) <= 0
        && buildingSystem.FinishBuild(building.Id, spendResources: true) == ErrorCodes.BuildingsNone;
}

public sealed class DIBuildingsEventsDispatcher : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<BuildingsEventsDispatcher>().AsSelf().As<IInitializable>().As<ITickable>().SingleInstance();
}

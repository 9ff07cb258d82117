using Autofac;
using Pax.Engine;
using torvane;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Messaging;

namespace Torvane.Core;

public readonly record struct BuildingCreatedEvent(Building building) : IMessageBusEvent;
public readonly record struct BuildingFinishedEvent(Building building) : IMessageBusEvent;

/// <summary>
/// Sends events on the message bus when a building is created and when a construction ends. Also completes constructions whose time is up. Does this
/// only after <see cref="Enable"/>.
/// </summary>
public sealed class BuildingsEventsDispatcher(
    World world, IWarehouse<Building> buildings, IMessageBus messageBus, IBuildingSystem buildingSystem)
    : IInitializable, ITickable
{
    /// <summary>For each known building, by its id: whether it was under construction at the last check.</summary>
    private readonly Dictionary<string, bool> _wasUnderConstruction = [];
    private bool _isInitialized;
    private bool _isEnabled;
    private float _secondsSinceCheck;

    /// <summary>Seconds between two checks.</summary>
    public float checkCycle = 1;

    public void Initialize()
    {
        if (_isInitialized) return;
        _isInitialized = true;
        RememberStateOfNewBuildings();
    }

    /// <summary>Starts the checks. Buildings that exist already aren't reported as new.</summary>
    public void Enable()
    {
        RememberStateOfNewBuildings();
        _secondsSinceCheck = 0;
        _isEnabled = true;
    }

    public void Disable() => _isEnabled = false;

    public void Tick()
    {
        if (!_isEnabled || !_isInitialized) return;
        if (_secondsSinceCheck < checkCycle)
        {
            _secondsSinceCheck += world.Clock.FrameSeconds;
            return;
        }
        _secondsSinceCheck = 0;
        CompleteDueBuildingsAndSendEvents();
    }

    public void CheckForEvents() => CompleteDueBuildingsAndSendEvents();

    private void CompleteDueBuildingsAndSendEvents()
    {
        // A copy, since a listener may add a building.
        foreach (var building in buildings.ToArray())
        {
            if (!_wasUnderConstruction.TryGetValue(building.Id, out var wasUnderConstruction))
                messageBus.Notify(new BuildingCreatedEvent(building));
            else
            {
                var hasJustFinished = building.IsBuilding ? TryFinishIfTimeIsUp(building) : wasUnderConstruction;
                if (hasJustFinished) messageBus.Notify(new BuildingFinishedEvent(building));
            }
            _wasUnderConstruction[building.Id] = building.IsBuilding;
        }
    }

    private void RememberStateOfNewBuildings()
    {
        foreach (var building in buildings) _wasUnderConstruction.TryAdd(building.Id, building.IsBuilding);
    }

    private bool TryFinishIfTimeIsUp(Building building) =>
        buildingSystem.CalculateBuildRemainingTime(building.Id, building.Level) <= 0
        && buildingSystem.FinishBuild(building.Id, spendResources: true) == ErrorCodes.BuildingsNone;
}

public sealed class DIBuildingsEventsDispatcher : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<BuildingsEventsDispatcher>().AsSelf().As<IInitializable>().As<ITickable>().SingleInstance();
}

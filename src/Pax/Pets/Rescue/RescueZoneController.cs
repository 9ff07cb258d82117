using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>The rescue bay: the room where the van for strays parks.</summary>
public sealed class RescueZoneController(PaxZoneModel model) : BaseRoomController(model)
{
    [Inject] private readonly AmbulancesSystem _ambulancesSystem = null!;
    [Inject] private readonly RescueService _rescueService = null!;

    public AmbulanceController Van { get; private set; } = null!;

    public override void Initialize()
    {
        base.Initialize();
        Van = _ambulancesSystem.CreateAmbulance(this);
        Van.Initialize();
    }

    public override void Dispose()
    {
        base.Dispose();
        _ambulancesSystem.RemoveAmbulance(Van);
    }

    protected override void PostLoadInternal(PaxZonePersistentModel record)
    {
        base.PostLoadInternal(record);
        if (_rescueService.CurrentRescue is { Status: eRescueStatus.Rescuing }) Van.StayAway();
    }
}

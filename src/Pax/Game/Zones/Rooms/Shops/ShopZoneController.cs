using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>The shop has one till: whoever pays there has it for himself.</summary>
public sealed class ShopZoneController(PaxZoneModel model) : PaxEmployeeZoneController(model), IQueueZone, IPaxJobDurationZone
{
    public ClientController? Client { get; private set; }

    /// <summary>He has got there and wants to pay.</summary>
    public bool IsClientAtTill { get; private set; }

    /// <summary>There is something to sell.</summary>
    public bool IsUseable
    {
        get
        {
            if (!IsBuilt) return false;
            for (var i = 0; i < Hierarchy.Children.Count; i++)
                if (Hierarchy.Children[i].IsBuilt) return true;
            return false;
        }
    }

    public bool CanRequestClient() => Client is null;

    /// <summary>As an office, it calls before anybody in the line loses patience.</summary>
    public override void Tick(float deltaTime)
    {
        if (CanRequestClient()) Queue.TryToDequeue();
        base.Tick(deltaTime);
    }

    public void AssociateClient(ClientController client)
    {
        if (Client is not null) _world.Log.Error("ShopZoneController.AssociateClient - current client should be null");
        Client = client;
        IsClientAtTill = false;
    }

    public void ClientReady()
    {
        if (Client is null) _world.Log.Error("ShopZoneController.ClientReady - current client should not be null");
        IsClientAtTill = true;
        Employee.AssociatedEmployee?.SendEvent(PeopleEvents.CLIENT_READY);
    }

    public void ClientLeft()
    {
        Client = null;
        IsClientAtTill = false;
    }

    public float GetJobDuration() => model.GetJobDuration(model.level);
}

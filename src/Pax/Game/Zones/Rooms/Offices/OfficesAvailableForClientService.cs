namespace Torvane.Pax.Game;

/// <summary>Which offices take whose case.</summary>
public sealed class OfficesAvailableForClientService(IZonesSystem zones)
{
    /// <summary>
    /// Built or not: whoever stands before a closed door shows the player what to build. Without a case there is none.
    /// </summary>
    public List<OfficeRoomController> FindAvailableOffices(ClientController client) =>
        client.PetManagement.Pet?.PetModel.Treatment is { } treatment
            ? zones.Find<OfficeRoomController>(office => office.ProcedureType == treatment.StaticModel.id) : [];
}

namespace Torvane.Pax.Game;

/// <summary>Finds the offices that handle a client's kind of case.</summary>
public sealed class OfficesAvailableForClientService(IZonesSystem zones)
{
    /// <summary>
    /// All offices for the client's case, including those that aren't built: a client who waits in front of one shows the player what to build.
    /// Empty if his animal has no case.
    /// </summary>
    public List<OfficeRoomController> FindAvailableOffices(ClientController client) =>
        client.PetManagement.Pet?.PetModel.Treatment is { } treatment
            ? zones.Find<OfficeRoomController>(office => office.ProcedureType == treatment.StaticModel.id) : [];
}

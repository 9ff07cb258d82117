using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>Which offices take whose case, and who comes for a season.</summary>
public sealed class SeasonProceduresFeature(IZonesSystem zones)
{
    public const string PROCEDURES_FEATURE = "PROCEDURES";

    [Inject] private readonly ISeasonsSystem _seasons = null!;

    /// <summary>Empty while there is no season.</summary>
    public string GetSeasonClientId() => _seasons.CurrentSeason?.Model.StaticModel.clientId ?? "";

    /// <summary>
    /// Built or not: whoever stands before a closed door shows the player what to build. Without a case there is none.
    /// </summary>
    public List<OfficeRoomController> FindAvailableOffices(ClientController client) =>
        client.PetManagement.Pet?.PetModel.Treatment is { } treatment
            ? zones.Find<OfficeRoomController>(office => office.ProcedureType == treatment.StaticModel.id) : [];

    /// <summary>No season brings cases of its own.</summary>
    public static List<string> GetProcedureTypes() => [];
    public static bool ShouldClientExitOffice(OfficeRoomController office, ClientController client) => true;

    /// <summary>None until the senior partner has his library.</summary>
    public MeetingRoomController? GetMeetingRoom() => zones.FindFirst<MeetingRoomController>(room => room.IsBuilt);
}

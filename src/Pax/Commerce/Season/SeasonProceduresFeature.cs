namespace Torvane.Pax.Commerce;

/// <summary>Says which clients the season sends, and which offices can take a client. The offices are the same as without a season.</summary>
public sealed class SeasonProceduresFeature(ISeasonsSystem seasons, IZonesSystem zones, OfficesAvailableForClientService offices)
{
    public const string PROCEDURES_FEATURE = "PROCEDURES";

    /// <summary>Id of the row in people.json for clients who come for the season; empty if there is no season.</summary>
    public string GetSeasonClientId() => seasons.CurrentSeason?.Model.StaticModel.clientId ?? "";
    public List<OfficeRoomController> FindAvailableOffices(ClientController client) => offices.FindAvailableOffices(client);

    /// <summary>The kinds of cases that the season adds: always none.</summary>
    public static List<string> GetProcedureTypes() => [];
    public static bool ShouldClientExitOffice(OfficeRoomController office, ClientController client) => true;

    /// <summary>The meeting room; null until it is built.</summary>
    public MeetingRoomController? GetMeetingRoom() => zones.FindFirst<MeetingRoomController>(room => room.IsBuilt);
}

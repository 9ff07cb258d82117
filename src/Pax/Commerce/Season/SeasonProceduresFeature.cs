namespace Torvane.Pax.Commerce;

/// <summary>Who comes for a season, and what it could change at the offices: nothing so far.</summary>
public sealed class SeasonProceduresFeature(ISeasonsSystem seasons, IZonesSystem zones, OfficesAvailableForClientService offices)
{
    public const string PROCEDURES_FEATURE = "PROCEDURES";

    /// <summary>Empty while there is no season.</summary>
    public string GetSeasonClientId() => seasons.CurrentSeason?.Model.StaticModel.clientId ?? "";

    /// <summary>No season has offices of its own.</summary>
    public List<OfficeRoomController> FindAvailableOffices(ClientController client) => offices.FindAvailableOffices(client);

    /// <summary>No season brings cases of its own.</summary>
    public static List<string> GetProcedureTypes() => [];
    public static bool ShouldClientExitOffice(OfficeRoomController office, ClientController client) => true;

    /// <summary>None until the senior partner has his library.</summary>
    public MeetingRoomController? GetMeetingRoom() => zones.FindFirst<MeetingRoomController>(room => room.IsBuilt);
}

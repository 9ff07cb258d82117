using System.Globalization;
using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>A kind of case, by the name that rows have as their Controller. A module brings further ones.</summary>
public sealed record CaseKind(string Name, Func<CaseStaticModel, PaxPeopleController, PaxSpecialCaseController> Make);

/// <summary>Leads a season's matter, and the client whose it is. He comes once the meeting room stands.</summary>
public class PaxSpecialCaseController(CaseStaticModel row, PaxPeopleController client)
{
    [Inject] private readonly PaxPeopleSystem _people = null!;
    [Inject] private readonly IZonesSystem _zones = null!;

    public CaseStaticModel Model => row;

    /// <summary>None once the case is over.</summary>
    public PaxPeopleController? Client { get; private set; } = client;
    public string ClientIconName => $"portrait_special_case_{Client?.paxModel.visualId:00}";

    public virtual void TrySpawnClient()
    {
        if (_zones.Find(PaxZonesConstants.MEETINGROOM_ID) is { IsBuilt: true }) Client?.SpawnInWorld();
    }

    /// <summary>A client who is in the city goes by himself. One whom nobody has ever seen is just removed.</summary>
    public virtual void Dispose()
    {
        if (Client is not { } client) return;
        Client = null;
        if (client.Fsm is not null) client.SendEvent(PeopleEvents.DISPOSE);
        else _people.Remove(client);
    }

    public PaxCasePersistentModel GeneratePersistentData() => new()
    {
        caseData = new() { staticId = row.Id }, peopleData = Client?.GeneratePersistentData(),
    };

    public void LoadPersistentData(PaxCasePersistentModel record)
    {
        if (record.peopleData is { } saved) Client?.LoadPersistentData(saved);
        TrySpawnClient();
    }
}

/// <summary>Makes a case of a row, with its client. The number in the row's id says which of all clients he is.</summary>
public sealed class PaxCasesSystem(
    PaxGameStaticModel data, PaxPeopleSystem people, IEnumerable<CaseKind> kinds, Services services, World world)
{
    public const string CONTROLLER_SPECIAL = "special";
    [NeedsRow("people")] public const string SPECIAL_CLIENT_ID = "SPECIAL_CLIENT";
    private const char SEPARATOR_ID = '_';

    /// <summary>None for an id that no row has, or that has no number: "STICK_01" has one.</summary>
    public PaxSpecialCaseController? CreateSpecialCase(string staticId)
    {
        if (data.GetCase(staticId) is not { } row
            || !int.TryParse(
                staticId.Split(SEPARATOR_ID).ElementAtOrDefault(1), NumberStyles.None, CultureInfo.InvariantCulture, out var number))
        {
            world.Log.Error($"There is no case {staticId}, or it has no number");
            return null;
        }
        if (people.CreateController(SPECIAL_CLIENT_ID) is not { } client) return null;
        client.AssignSpecificVisualAndName(number);
        var special = KindOf(row).Make(row, client);
        services.Fill(special);
        return special;
    }

    private CaseKind KindOf(CaseStaticModel row) =>
        kinds.FirstOrDefault(kind => kind.Name == row.Controller) ?? kinds.First(kind => kind.Name == CONTROLLER_SPECIAL);
}

public sealed class CasePersistentModel { public string staticId = ""; }

public sealed class PaxCasePersistentModel
{
    public CasePersistentModel caseData = new();
    public PaxPeoplePersistentModel? peopleData;
}

public sealed class ZoneSpecialCasePersistentModel { public PaxCasePersistentModel? assignedCase; }

/// <summary>The meeting room, with the case that it is busy with.</summary>
public sealed class MeetingRoomPersistentModel : OfficeRoomPersistentModel
{
    public ZoneSpecialCasePersistentModel specialCase = new();
}

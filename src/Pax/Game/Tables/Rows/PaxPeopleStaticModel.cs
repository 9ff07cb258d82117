namespace Torvane.Pax.Game;

/// <summary>A kind of person.</summary>
public sealed class PaxPeopleStaticModel : PeopleStaticModel
{
    public string controllerType = "";

    /// <summary>Always this look; without one, looks are chosen in turn.</summary>
    public string visualSuffix = "";
    public string specialSlotType = "";
    public bool isEmployee;
    public string[] documentsOrder = [];
    public string[] proceduresOrder = [];
    public string zoneTypeIcon = "";
    public string portraitTypeIcon = "";
    public string portraitIconPrefix = "";
}

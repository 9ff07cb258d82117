namespace Torvane.Pax.People;

public enum ePaxPeopleType
{
    Unknown = 0, LAWYER = 1, CLIENT = 2, WAREHOUSE_WORKER = 3, RECEPTIONIST = 5, PARTNER = 8, SPECIAL_CLIENT = 12, DELIVERY = 13,
    CLIENT_RABIES = 14, MANAGER = 15, PARAMEDIC = 16, GHOST_DELIVERY = 17, CLIENT_FUNGI = 19, PET = 20, SHELTER_PET = 21,
    SHELTER_WORKER = 22, CLERK = 23, TABBIT = 24,
}

public enum ePaxPeopleGender { UNDEFINED, MALE, FEMALE }

public class PaxPeopleModel(int id, PaxPeopleStaticModel template) : PeopleModel(id, template)
{
    public readonly PaxPeopleStaticModel paxStaticModel = template;

    /// <summary>Here only while a skill lasts.</summary>
    public bool temporary;

    /// <summary>Looks and names count from 1; 0 for none chosen yet.</summary>
    public int visualId, nameId;
    public ePaxPeopleGender gender;
    public string associatedZoneId = "";

    /// <summary>Goes on where the save found them; the first state looks at it and clears it.</summary>
    public bool fromSave;

    public ePaxPeopleType PeopleType =>
        Enum.TryParse<ePaxPeopleType>(paxStaticModel.type, out var type) ? type : ePaxPeopleType.Unknown;
}

/// <summary>Somebody, as they are saved.</summary>
public class PaxPeoplePersistentModel
{
    public string staticId = "";
    public string associatedZoneId = "";
    public int visualId;
    public int nameId;
}

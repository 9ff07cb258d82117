namespace Torvane.Pax.Commerce;

/// <summary>What the merchant has on her counter for a day, counted from the player's first.</summary>
public sealed class TabbitStock(int day)
{
    public int day { get; } = day;
    public List<TabbitOffer> offers { get; } = [];
}

public sealed class TabbitOffer
{
    /// <summary>The id of its row.</summary>
    public string Id = "";
    public string Icon = "";

    /// <summary>"InApp" or "InGame": the table in which <see cref="ExternalId"/> stands.</summary>
    public string Type = "";
    public string ExternalId = "";
    public string GroupId = "";
    public string SubGroupId = "";

    /// <summary>In place of its row's price, unless it is 0.</summary>
    public double DynamicPrice;
    public string RelatedInAppID = "";

    /// <summary>It is a lawyer.</summary>
    public bool IsGacha;
    public DoctorGachaModel? Doctor;

    /// <summary>Its row, if the store sells it.</summary>
    public PaxInAppStaticModel? FindInApp(PaxGameStaticModel data) =>
        Type == "InApp" ? data.GetInApp(ExternalId) as PaxInAppStaticModel : null;

    /// <summary>Its row, if it is paid with what the player has.</summary>
    public OroInGameStaticModel? FindInGame(PaxGameStaticModel data) =>
        Type == "InGame" ? data.GetInGame(ExternalId) as OroInGameStaticModel : null;
}

/// <summary>A lawyer who comes with an offer. She isn't on the staff yet.</summary>
public sealed class DoctorGachaModel
{
    /// <summary>Among the people of this start; 0 while she isn't there.</summary>
    public int id;
    public int visualId;
    public int nameId;
    public float salary;
    public List<DoctorGachaAttributeModel> attributes = [];
}

public sealed class DoctorGachaAttributeModel
{
    public string id = "";
    public string uniqueId = "";
    public float value;
}

public sealed class TabbitPersistentModel
{
    /// <summary>−1 without a stock.</summary>
    public int day = -1;
    public List<TabbitOfferPersistentModel> offers = [];
    public List<TabbitPurchaseRecordPersistentModel> records = [];
}

public sealed class TabbitOfferPersistentModel
{
    public string id = "", icon = "", externalId = "", type = "", groupId = "", subGroupId = "", relatedInAppID = "";
    public double dynamicPrice;
    public bool isGacha;
    public DoctorGachaPersistentModel? doctorGacha;
}

public sealed class DoctorGachaPersistentModel
{
    public int visualId;
    public int nameId;
    public float salary;
    public List<DoctorGachaAttributePersistentModel> attributes = [];
}

public sealed class DoctorGachaAttributePersistentModel
{
    public string id = "", uniqueId = "";
    public float value;
}

public sealed class TabbitPurchaseRecordPersistentModel
{
    public string offerId = "";
    public int timesBought;
    public int lastBoughtDay = -1;
}

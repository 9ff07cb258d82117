using Torvane.Core;

namespace Torvane.Pax.Game;

public sealed class PaxInAppStaticModel : InAppStaticModel
{
    public string featured = "";
    public string icon = "";

    /// <summary>Only printed; no price is computed from it.</summary>
    public int fakePercentDiscount;

    /// <summary>Can be bought again.</summary>
    public bool consumable;
    public string externalId = "";
    public string relatedInAppID = "";
    public string[] managers = [];
}

public sealed class OroInGameStaticModel : InGameStaticModel
{
    public string externalId = "";
    public int fakeDiscount;
    public int dynamicPriceValue;
}

public sealed class PaxSaleInfoStaticModel
{
    public string id = "";
    public int visualIndex;
    public bool joinManagers;
    public string managersTitleKey = "";
    public string localizationKey = "";

    /// <summary>Skills, with their amounts beside them.</summary>
    public string[] prizes = [];
    public int[] amounts = [];
}

public sealed class PaxSaleDynamicModel : SaleDynamicModel
{
    /// <summary>From its start to just before its end.</summary>
    public bool IsActive(int currentTime) => start_time <= currentTime && currentTime < end_time;
}

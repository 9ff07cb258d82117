using Torvane.Core;

namespace Torvane.Pax.Game;

public sealed class PaxInAppStaticModel : InAppStaticModel
{
    public string featured = "";
    public string icon = "";

    /// <summary>The discount in per cent that the shop shows. The price is already the reduced one.</summary>
    public int fakePercentDiscount;

    /// <summary>Whether the player can buy this product more than once.</summary>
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

    /// <summary>Ids of the skills in this sale; <see cref="amounts"/> has the number of each at the same index.</summary>
    public string[] prizes = [];
    public int[] amounts = [];
}

public sealed class PaxSaleDynamicModel : SaleDynamicModel
{
    public bool IsActive(int currentTime) => start_time <= currentTime && currentTime < end_time;
}

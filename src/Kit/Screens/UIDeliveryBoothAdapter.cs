using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Which papers a courier fetches, and what screens say of it.</summary>
public sealed class UIDeliveryBoothAdapter(IZonesSystem zones, IInvestigationKnowledge investigations, World world)
{
    public const string DELIVERY_CONTROL_INVESTIGATION_ID = "DELIVERY_CONTROL";

    /// <summary>With one kind of paper there is nothing to choose.</summary>
    public bool DeliveryBoothCanShowDocumentToRetrieve(DeliveryBoothController booth) =>
        booth.IsBuilt && zones.All<GeneratorZoneController>().Count(shelf => shelf.IsBuilt) > 1;

    public bool DeliveryBoothCanUseChooseDocumentToRetrieve(DeliveryBoothController booth) =>
        booth.IsBuilt && investigations.IsInvestigationUnlocked(DELIVERY_CONTROL_INVESTIGATION_ID, 1);

    public List<eDocumentsToRetrieve> GetAvailableDocumentsToRetrieve() =>
        [.. Enum.GetValues<eDocumentsToRetrieve>().Where(IsDocumentAvailable)];

    public bool IsDocumentAvailable(eDocumentsToRetrieve document) => document == eDocumentsToRetrieve.ALL
        || zones.FindFirst<GeneratorZoneController>(shelf => shelf.DocumentId == document.ToString())?.IsBuilt == true;

    /// <summary>Round and round through as many members as there are papers to choose from.</summary>
    public eDocumentsToRetrieve GetNextDocumentToRetrieve(eDocumentsToRetrieve current, bool forward)
    {
        var count = GetAvailableDocumentsToRetrieve().Count;
        if (count < 2) return eDocumentsToRetrieve.ALL;
        var next = (int)current + (forward ? 1 : -1);
        return (eDocumentsToRetrieve)(next < 0 ? count - 1 : next % count);
    }

    public void ChangeDocumentToRetrieve(DeliveryBoothController booth, bool forward) =>
        booth.DocumentsToRetrieve = GetNextDocumentToRetrieve(booth.DocumentsToRetrieve, forward);

    public string GetDeliveryBoothDocumentToRetrieveSprite(DeliveryBoothController booth) =>
        $"icon_resource_{booth.DocumentsToRetrieve.ToString().ToLowerInvariant()}";

    public string GetDeliveryBoothDocumentToRetrieveLocalization(DeliveryBoothController booth) =>
        world.Texts.Get($"UI_DELIVERY_BOOTH_RETRIEVE_{booth.DocumentsToRetrieve}");
}

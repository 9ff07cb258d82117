namespace Torvane.Pax.Commerce;

/// <summary>The lawyers whom the merchant offers: real people, though not on the staff.</summary>
public sealed class TabbitLawyers(LawyersSystem lawyers, PaxPeopleSystem people, PaxGameStaticModel data)
{
    /// <summary>As tables name them.</summary>
    private const string Resource = "doctor";

    /// <summary>The recipe of the lawyer whom a row brings; null if it brings something else.</summary>
    public string? FindRecipe(string rowId) => (data.inGames.GetValueOrDefault(rowId), data.inApps.GetValueOrDefault(rowId)) switch
    {
        (OroInGameStaticModel { result_resource: Resource, externalId: var recipe }, _) => recipe,
        (_, PaxInAppStaticModel { resource1: Resource, externalId: var recipe }) => recipe,
        (_, PaxInAppStaticModel { resource2: Resource, externalId: var recipe }) => recipe,
        (_, PaxInAppStaticModel { resource3: Resource, externalId: var recipe }) => recipe,
        _ => null,
    };

    /// <summary>Somebody new, by a recipe. She asks for no more than anybody did at first.</summary>
    public LawyerController? Create(string recipe) => lawyers.CreateLawyerForDraft(recipe, isMerchant: true);

    /// <summary>Whoever was shown is who comes. People's ids are new after each start: then she is made again from her record.</summary>
    public LawyerController? FindOrCreate(TabbitOffer offer)
    {
        if (offer.Doctor is not { } record) return null;
        if (record.id != 0 && people.Find(record.id) is LawyerController known) return known;
        var lawyer = lawyers.CreateLawyerFromPersistentModel(new LawyerPersistentModel
        {
            visualId = record.visualId, nameId = record.nameId, baseSalary = record.salary,
            attributes = [.. record.attributes.Select(gift => new AttributePersistentModel { id = gift.id, uniqueId = gift.uniqueId })],
        });
        record.id = lawyer?.model.id ?? 0;
        return lawyer;
    }

    /// <summary>Nobody bought her, and her day is over. If she has just been paid for, she is made again from her record.</summary>
    public void SendAway(TabbitOffer offer)
    {
        if (offer.Doctor is not { id: not 0 } record || people.Find(record.id) is not LawyerController { LawyerModel.hired: false } lawyer)
            return;
        people.Remove(lawyer);
        record.id = 0;
    }
}

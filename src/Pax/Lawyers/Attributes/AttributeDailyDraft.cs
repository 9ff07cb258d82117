using Torvane.Core.Game.Utils;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Lawyers;

/// <summary>Record in the save of the lessons that each lawyer can take today.</summary>
public sealed class AttributeDraftSaveModel
{
    public Dictionary<string, List<AttributePersistentModel>> medicToAttributes = [];
    public int lastDayAccessed;
}

/// <summary>Offers each lawyer three lessons of the evening school. At midnight new ones replace them.</summary>
public sealed class AttributeDailyDraft(AttributeGenerator generator, ITimeProvider time, GameSystem game)
{
    private const int Offers = 3;

    private readonly Dictionary<string, List<AttributeModel>> _offers = [];
    private int _lastDayAccessed;

    public void Initialize() => _offers.Clear();

    /// <summary>The lessons that this lawyer can take today. The first call of a day draws them at random and saves the game.</summary>
    public IReadOnlyList<AttributeModel> GetDailyAttributeUpgrades(string lawyerUniqueId)
    {
        var today = TimeUtils.ConvertToDayTimestamp(time.Time);
        if (_lastDayAccessed < today) _offers.Clear();
        _lastDayAccessed = today;
        if (_offers.TryGetValue(lawyerUniqueId, out var known)) return known;
        var lessons = generator.GetAttributes([Offers], [eRarity.TRAINING]);
        var offers = _offers[lawyerUniqueId] = lessons.ConvertAll(generator.GenerateAttribute);
        game.SaveGame(); // Otherwise the player could restart the game to get other lessons.
        return offers;
    }

    public AttributeDraftSaveModel GeneratePersistentModel() => new()
    {
        medicToAttributes = _offers.ToDictionary(pair => pair.Key, pair => pair.Value.ConvertAll(offer => offer.Save())),
        lastDayAccessed = _lastDayAccessed,
    };

    public void LoadPersistentModel(AttributeDraftSaveModel save)
    {
        _offers.Clear();
        foreach (var (lawyer, offers) in save.medicToAttributes)
            _offers[lawyer] = [.. offers.Select(generator.Restore).OfType<AttributeModel>()];
        _lastDayAccessed = save.lastDayAccessed;
    }
}

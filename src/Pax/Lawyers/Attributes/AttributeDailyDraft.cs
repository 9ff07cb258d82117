using Torvane.Core.Game.Utils;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Lawyers;

/// <summary>The lessons that each lawyer can take today, as they are saved.</summary>
public sealed class AttributeDraftSaveModel
{
    public Dictionary<string, List<AttributePersistentModel>> medicToAttributes = [];
    public int lastDayAccessed;
}

/// <summary>Three lessons a day for each lawyer; at midnight there are new ones for all.</summary>
public sealed class AttributeDailyDraft(AttributeGenerator generator, ITimeProvider time, GameSystem game)
{
    private const int Offers = 3;

    private readonly Dictionary<string, List<AttributeModel>> _offers = [];
    private int _lastDayAccessed;

    public void Initialize() => _offers.Clear();

    public IReadOnlyList<AttributeModel> GetDailyAttributeUpgrades(string lawyerUniqueId)
    {
        var today = TimeUtils.ConvertToDayTimestamp(time.Time);
        if (_lastDayAccessed < today) _offers.Clear();
        _lastDayAccessed = today;
        if (_offers.TryGetValue(lawyerUniqueId, out var known)) return known;
        var lessons = generator.GetAttributes([Offers], [eRarity.TRAINING]);
        var offers = _offers[lawyerUniqueId] = lessons.ConvertAll(generator.GenerateAttribute);
        game.SaveGame(); // Or whoever dislikes them would begin anew, and draw others.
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

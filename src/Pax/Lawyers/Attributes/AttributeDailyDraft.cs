using Torvane.Core.Game.Utils;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Lawyers;

/// <summary>Record in the save of the lessons that the evening school offers each lawyer today.</summary>
public sealed class AttributeDraftSaveModel
{
    public Dictionary<string, List<AttributePersistentModel>> medicToAttributes = [];
    public int lastDayAccessed;
}

/// <summary>Offers each lawyer three lessons of the evening school. At midnight new ones replace them.</summary>
public sealed class AttributeDailyDraft(AttributeGenerator generator, ITimeProvider time, GameSystem game)
{
    private const int LessonsPerDay = 3;

    private readonly Dictionary<string, List<AttributeModel>> _lessons = [];
    private int _lastDayAccessed;

    public void Initialize() => _lessons.Clear();

    /// <summary>
    /// The lessons that the evening school offers this lawyer today, including those that she has already taken. The first call for her each day
    /// draws them at random and saves the game.
    /// </summary>
    public IReadOnlyList<AttributeModel> GetDailyAttributeUpgrades(string lawyerUniqueId)
    {
        RemoveLessonsOfEarlierDays();
        return _lessons.TryGetValue(lawyerUniqueId, out var lessonsOfToday) ? lessonsOfToday : DrawAndSaveLessons(lawyerUniqueId);
    }

    private void RemoveLessonsOfEarlierDays()
    {
        var today = TimeUtils.ConvertToDayTimestamp(time.Time);
        if (_lastDayAccessed < today) _lessons.Clear();
        _lastDayAccessed = today;
    }

    private List<AttributeModel> DrawAndSaveLessons(string lawyerUniqueId)
    {
        var lessons = generator.GetAttributes([LessonsPerDay], [eRarity.TRAINING]).ConvertAll(generator.GenerateAttribute);
        _lessons[lawyerUniqueId] = lessons;
        game.SaveGame(); // Otherwise the player could restart the game to get other lessons.
        return lessons;
    }

    public AttributeDraftSaveModel GeneratePersistentModel() => new()
    {
        medicToAttributes = _lessons.ToDictionary(pair => pair.Key, pair => pair.Value.ConvertAll(lesson => lesson.Save())),
        lastDayAccessed = _lastDayAccessed,
    };

    public void LoadPersistentModel(AttributeDraftSaveModel save)
    {
        _lessons.Clear();
        foreach (var (lawyerUniqueId, lessons) in save.medicToAttributes)
            _lessons[lawyerUniqueId] = [.. lessons.Select(generator.Restore).OfType<AttributeModel>()];
        _lastDayAccessed = save.lastDayAccessed;
    }
}

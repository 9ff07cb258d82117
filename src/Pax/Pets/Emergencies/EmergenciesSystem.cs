using Pax.Engine;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Pets;

/// <summary>The emergencies that came only once and have brought all they had.</summary>
public sealed class EmergenciesPersistentModel
{
    public List<string> fullyCollectedEmergencies = [];
}

/// <summary>
/// Now and then many clients are in trouble at once, and whoever serves them in time gets prizes. One emergency at a time. Players
/// meet none of this yet: nothing steps it.
/// </summary>
public sealed class EmergenciesSystem(
    PaxGameStaticModel data, Func<EmergencyStaticModel, EmergencyModel> newModel, Func<EmergencyModel, EmergencyController> newController,
    IPrestigeService prestige, IDiseaseSelector diseases, EmergenciesGroupSelector groups, OfflineEmergenciesService offline,
    IEmergenciesSynchronizer synchronizer, World world)
{
    private const int FirstUniqueId = 100, DelayAfterOfflineStart = 5;

    /// <summary>When none can come now, one may with another star, or once the server answers.</summary>
    private const float SecondsBetweenTries = 60;

    private readonly OrderedDictionary<string, EmergencyController> _emergencies = [];
    private EmergencyController? _current;
    private int _nextUniqueId = FirstUniqueId;
    private float _secondsToNextTry;
    private bool _isFirstOfSession, _isPromised;

    /// <summary>The one that players know of: it runs, or its prizes wait.</summary>
    public EmergencyController? CurrentEmergency =>
        _current?.State is eEmergencyState.RUNNING or eEmergencyState.FINISHED or eEmergencyState.UNKNOWN ? _current : null;

    public bool CanServeEmergencies() => synchronizer.CanPrepareNewEmergency();
    public bool CanStartAnEmergency() => _current is null && CanServeEmergencies();
    public EmergencyController? Find(string emergencyId) => _emergencies.GetValueOrDefault(emergencyId);

    public void Initialize()
    {
        _emergencies.Clear();
        _current = null;
        _isFirstOfSession = true;
        _secondsToNextTry = 0;
        foreach (var row in data.emergencies.Values) _emergencies.Add(row.id, newController(newModel(row)));
        _isPromised = offline.GetOfflineEmergencyState() == eOfflineEmergencyState.ONGOING;
        offline.ClearNotification();
    }

    /// <summary>By now the save has said which ones have been here. One that was promised for the absence comes at once.</summary>
    public void Tick(float deltaTime)
    {
        if (!synchronizer.ShouldTick(_current?.Model.StaticModel.id)) return;
        _current?.Tick(deltaTime);
        if (_current?.RewardsCollected == true) _current = null;
        _secondsToNextTry -= deltaTime;
        if (_secondsToNextTry <= 0 && CanStartAnEmergency())
            RunNextEmergency(_isPromised && _isFirstOfSession ? DelayAfterOfflineStart : null);
    }

    /// <summary>Whichever is under way is over, and pays nothing.</summary>
    public void StartEmergency(string emergencyId)
    {
        _current?.Drop();
        _current = Find(emergencyId);
        if (_current is not null) Run(_current, delay: 0, skipSyncDelay: true);
    }

    /// <summary>Its prizes are lost.</summary>
    public void StopEmergency()
    {
        var stopped = _current;
        _current = null;
        stopped?.FinishEmergency();
    }

    /// <summary>The next one comes at once.</summary>
    public void ForceEmergencyCreation()
    {
        if (_current is null) RunNextEmergency(delay: 0);
        else if (_current.State == eEmergencyState.DELAYED) _current.EndDelay();
        else world.Log.Warning("Can't create a new emergency because one is running.");
    }

    public EmergenciesPersistentModel GeneratePersistentModel() => new()
    {
        fullyCollectedEmergencies = [.. _emergencies.Where(known => known.Value.Model.isFullyCollected).Select(known => known.Key)],
    };

    public void LoadPersistentModel(EmergenciesPersistentModel? record)
    {
        foreach (var id in record?.fullyCollectedEmergencies ?? []) Find(id)?.Model.isFullyCollected = true;
    }

    private void RunNextEmergency(int? delay)
    {
        _secondsToNextTry = SecondsBetweenTries;
        if (groups.SelectGroup(_emergencies) is not { } group)
        {
            world.Log.Error("Unable to find emergencies group to select next emergency.");
            return;
        }
        if (PickFrom(group) is not { } next) return;
        _current = next;
        Run(next, delay ?? world.Random.Int(group.minDelay, group.maxDelay) + (_isFirstOfSession ? group.initialDelay : 0),
            skipSyncDelay: false);
    }

    private void Run(EmergencyController emergency, int delay, bool skipSyncDelay)
    {
        _isFirstOfSession = false;
        emergency.Model.UniqueId = _nextUniqueId++;
        emergency.RunEmergencyProcess(delay, skipSyncDelay);
    }

    /// <summary>One that comes only once may also come late. One that repeats keeps to the stars of its group.</summary>
    private EmergencyController? PickFrom(EmergenciesGroupStaticModel group)
    {
        var stars = prestige.CurrentPrestige;
        var isMeant = group.IsFor(stars);
        var known = diseases.GetAvailableDiseases();
        var candidates = group.emergencies.Select(Find).OfType<EmergencyController>().Where(emergency =>
            known.Contains(emergency.Model.Disease)
            && (emergency.Model.StaticModel.repeatable ? isMeant : !emergency.Model.isFullyCollected)
            && !emergency.Model.HasLockedRewards).ToList();
        if (candidates.Count == 0)
        {
            world.Log.Error($"No emergency of {group.id} can come with {stars} stars");
            return null;
        }
        var weights = candidates.Select(emergency => group.GetEmergencyWeight(emergency.Model.StaticModel.id));
        return candidates[RandomUtils.GetRandomIndexUsingWeightArray(weights, world.Random)];
    }
}

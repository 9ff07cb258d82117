using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>
/// Leads an emergency through its life: its prizes are made ready, time passes, the player is told, it runs until all are served
/// or its time is up, and he collects.
/// </summary>
public sealed class EmergencyController(
    EmergencyModel model, EmergenciesEventsListener listener, EmergenciesRewardsService rewards, IEmergenciesSynchronizer synchronizer,
    IGlobalsSystem globals)
{
    private const float SecondsBetweenDispatches = 0.1f;

    /// <summary>Players don't meet emergencies yet, so nobody is there to be sent out.</summary>
    [Inject(Optional = true)] private readonly IEmergencyDispatchService? _dispatch = null;
    private float _dispatchTimer;
    private bool _skipsSyncDelay;

    public EmergencyModel Model => model;
    public eEmergencyState State => model.State;
    public bool Running => State == eEmergencyState.RUNNING;
    public bool RewardsPending => State == eEmergencyState.FINISHED;

    /// <summary>Gems too: until they have come no other one does.</summary>
    public bool RewardsCollected => State == eEmergencyState.REWARDS_COLLECTED && !rewards.IsClaiming;
    public int RemainingPatientsToHeal => model.RemainingPatientsToHeal;
    public float RemainingDuration => model.remainingDuration;

    /// <summary>From 1 down to 0.</summary>
    public float Progress => model.remainingDuration / model.StaticModel.duration;
    public bool CanBeDispatched => _dispatch?.CanDispatchEmergency(this) == true;

    /// <param name="skipSyncDelay">The player is told as soon as he has time.</param>
    public void RunEmergencyProcess(int delay, bool skipSyncDelay)
    {
        model.State = eEmergencyState.ASSIGNING_PRICES;
        _skipsSyncDelay = skipSyncDelay;
        var id = model.UniqueId;
        rewards.TryAssignRewards(this, () => Answer(() => StartDelay(delay)), () => Answer(Drop));

        // Another one may have taken its place, or it may have come anew by then.
        void Answer(Action goOn)
        {
            if (State == eEmergencyState.ASSIGNING_PRICES && model.UniqueId == id) goOn();
        }
    }

    public void StartDelay(int delay) => model.StartDelay(delay, globals);

    public void EndDelay()
    {
        model.State = eEmergencyState.READY;
        listener.OnEmergencyReady(this);
    }

    public void StartEmergency()
    {
        model.StartEmergency();
        _dispatchTimer = SecondsBetweenDispatches;
        listener.OnEmergencyStarted(this);
    }

    public void FinishEmergency()
    {
        model.FinishEmergency();
        listener.OnEmergencyFinished(this);
    }

    /// <summary>Once: whoever presses twice gets nothing more.</summary>
    public void CollectRewards()
    {
        if (!RewardsPending) return;
        Drop();
        listener.OnEmergencyRewardsCollected(this);
    }

    /// <summary>It is over, whatever it might have brought.</summary>
    internal void Drop() => model.State = eEmergencyState.REWARDS_COLLECTED;

    public void Tick(float deltaTime)
    {
        switch (State)
        {
            case eEmergencyState.DELAYED: TickDelay(deltaTime); break;
            case eEmergencyState.READY: if (synchronizer.ShouldStart(model.StaticModel.id)) StartEmergency(); break;
            case eEmergencyState.RUNNING: TickEmergency(deltaTime); break;
        }
    }

    /// <summary>Whoever opens a menu is left alone, and then has the whole pause before him again.</summary>
    private void TickDelay(float deltaTime)
    {
        model.remainingDelayDuration = Math.Max(0, model.remainingDelayDuration - deltaTime);
        if (model.remainingDelayDuration > 0) return;
        if (!synchronizer.ShouldShowStartMessage(model.StaticModel.id))
        {
            model.ResetSynchronizeDelay();
            return;
        }
        model.remainingSynchronizeDelay = Math.Max(0, model.remainingSynchronizeDelay - deltaTime);
        if (_skipsSyncDelay || model.remainingSynchronizeDelay <= 0) EndDelay();
    }

    private void TickEmergency(float deltaTime)
    {
        model.remainingDuration = Math.Max(0, model.remainingDuration - deltaTime);
        if (model.remainingDuration <= 0 || RemainingPatientsToHeal < 1)
        {
            FinishEmergency();
            return;
        }
        if (_dispatchTimer > 0)
        {
            _dispatchTimer -= deltaTime;
            return;
        }
        _dispatchTimer = SecondsBetweenDispatches;
        SendFirstAvailableDispatcher();
    }

    private void SendFirstAvailableDispatcher()
    {
        if (model.unassignedPatients < 1 || _dispatch?.GetFirstAvailableDispatcher() is not { } dispatcher) return;
        dispatcher.Dispatch(model.unassignedPatients, model.UniqueId);
        model.unassignedPatients -= dispatcher.Load;
    }
}

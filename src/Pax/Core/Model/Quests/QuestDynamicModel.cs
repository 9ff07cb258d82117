using Newtonsoft.Json;
using R3;
using Torvane.Kernel;

namespace Torvane.Core;

/// <summary>The player's copy of a quest, with what is done of it.</summary>
public class QuestDynamicModel
{
    private readonly ReactiveProperty<bool> _isCompleted = new();
    private readonly ReactiveProperty<bool> _isClaimed = new();

    public string id = null!;
    public string template_id = null!;
    public int start_time;

    /// <summary>
    /// The start_time that the quest had when its prize was last claimed. By the time the game hands that over, the quest may have begun
    /// anew.
    /// </summary>
    public int claimed_start;
    public float[]? progress;
    public string[]? visual_progress;
    public int[]? goal_start_amount;
    public bool[]? goal_completed;

    [JsonIgnore] public bool alreadySubscribed;

    public bool is_completed { get => _isCompleted.Value; set => _isCompleted.Value = value; }
    public bool is_claimed { get => _isClaimed.Value; set => _isClaimed.Value = value; }

    /// <summary>Calls back at once with the current value, then on every change.</summary>
    public IDisposable SubscribeToCompletion(Action<bool> onCompleted) => _isCompleted.Subscribe(onCompleted);

    /// <summary>Calls back at once with the current value, then on every change.</summary>
    public IDisposable SubscribeToClaimed(Action<bool> onClaimed) => _isClaimed.Subscribe(onClaimed);

    /// <summary>
    /// From now on the bus hears when this quest becomes complete. May be called after every reply: it subscribes once, and a
    /// quest that is complete already is no news.
    /// </summary>
    public void InitSubscriptions(IMessageBusGlobalSubscriber bus)
    {
        if (alreadySubscribed) return;
        alreadySubscribed = true;
        _isCompleted.Skip(1).Where(isCompleted => isCompleted).Subscribe(_ => bus.Notify(new EventQuestCompleted(id)));
    }
}

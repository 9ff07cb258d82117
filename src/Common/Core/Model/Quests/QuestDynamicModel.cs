using Newtonsoft.Json;
using R3;
using Torvane.Kernel;

namespace Torvane.Core;

/// <summary>A quest that the player has, with his progress in it. The server stores it.</summary>
public class QuestDynamicModel
{
    private readonly ReactiveProperty<bool> _isCompleted = new();
    private readonly ReactiveProperty<bool> _isClaimed = new();

    public string id = null!;
    public string template_id = null!;
    public int start_time;

    /// <summary>
    /// The `start_time` that the quest had when the player last claimed its prize. It tells which prize the game still has to hand over, even
    /// if the quest has started again since.
    /// </summary>
    public int claimed_start;
    public float[]? progress;
    public string[]? visual_progress;
    public int[]? goal_start_amount;
    public bool[]? goal_completed;

    [JsonIgnore] public bool alreadySubscribed;

    public bool is_completed { get => _isCompleted.Value; set => _isCompleted.Value = value; }
    public bool is_claimed { get => _isClaimed.Value; set => _isClaimed.Value = value; }

    /// <summary>Calls the listener now with <see cref="is_completed"/>, and again after each change. This game doesn't use it.</summary>
    public IDisposable SubscribeToCompletion(Action<bool> onCompleted) => _isCompleted.Subscribe(onCompleted);
    public IDisposable SubscribeToClaimed(Action<bool> onClaimed) => _isClaimed.Subscribe(onClaimed);

    /// <summary>
    /// Makes this quest send <see cref="EventQuestCompleted"/> when it becomes complete, but not if it already is. Only the first call has an
    /// effect, so this can be called after every reply of the server.
    /// </summary>
    public void InitSubscriptions(IMessageBusGlobalSubscriber bus)
    {
        if (alreadySubscribed) return;
        alreadySubscribed = true;
        var laterValues = _isCompleted.Skip(1);
        laterValues.Where(isCompleted => isCompleted).Subscribe(_ => bus.Notify(new EventQuestCompleted(id)));
    }
}

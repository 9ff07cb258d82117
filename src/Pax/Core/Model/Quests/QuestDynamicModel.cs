using Newtonsoft.Json;
using R3;

namespace Torvane.Core;

/// <summary>The player's copy of a quest, with what is done of it.</summary>
public class QuestDynamicModel
{
    private readonly ReactiveProperty<bool> _isCompleted = new();
    private readonly ReactiveProperty<bool> _isClaimed = new();

    public string? id;
    public string? template_id;
    public int start_time;
    public float[]? progress;
    public string[]? visual_progress;
    public int[]? goal_start_amount;
    public bool[]? goal_completed;

    public bool is_completed { get => _isCompleted.Value; set => _isCompleted.Value = value; }
    public bool is_claimed { get => _isClaimed.Value; set => _isClaimed.Value = value; }

    /// <summary>Calls back at once with the current value, then on every change.</summary>
    public IDisposable SubscribeToCompletion(Action<bool> onCompleted) => _isCompleted.Subscribe(onCompleted);

    /// <summary>Calls back at once with the current value, then on every change.</summary>
    public IDisposable SubscribeToClaimed(Action<bool> onClaimed) => _isClaimed.Subscribe(onClaimed);
}

using System.Globalization;
using Autofac.Features.Indexed;
using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>A quest of the player, together with its row.</summary>
public abstract class QuestController(QuestDynamicModel record, QuestStaticModel definition, IQuestEventListener listener)
{
    public QuestDynamicModel model { get; protected set; } = record;
    public bool IsCompleted => model.is_completed;

    public QuestDynamicModel GetDynamicModel() => model;
    public QuestStaticModel GetStaticModel() => definition;

    protected IQuestEventListener Listener => listener;

    public virtual void Save() { }
    public virtual void SyncWithServer() { }

    /// <summary>Counts all its goals anew. Costs nothing where nothing has changed.</summary>
    public virtual void RefreshProgressAll() { }
}

/// <summary>The game counts its goals. It is open again when a counter falls.</summary>
public sealed class QuestControllerLocal : QuestController
{
    public const string SCOPE_QUEST = "QUEST", SCOPE_GLOBAL = "GLOBAL";

    private readonly IQuestPersistentService _saved;
    private readonly IGoalChecker?[] _goalsChecker;

    public QuestControllerLocal(QuestDynamicModel record, QuestStaticModel definition, IQuestEventListener listener,
        IQuestPersistentService saved, IIndex<string, IGoalChecker> checkers, Log log) : base(record, definition, listener)
    {
        _saved = saved;
        _goalsChecker = new IGoalChecker?[definition.goal_value.Length];
        for (var goal = 0; goal < _goalsChecker.Length; goal++)
        {
            var check = definition.goal_check.At(goal, "");
            if (!checkers.TryGetValue(check, out _goalsChecker[goal]!))
                log.Error($"QuestController GoalChecker {check} can't be initialized (not found?), in quest {definition.id}");
        }
        if (saved.LoadQuest(record.id) is { } known) model = known;
        else FindStartAmounts();

        // The row may have changed since the text was made.
        model.visual_progress = null;
    }

    private void FindStartAmounts()
    {
        Array.Resize(ref model.goal_start_amount, _goalsChecker.Length);
        for (var goal = 0; goal < _goalsChecker.Length; goal++)
            model.goal_start_amount[goal] = GetStaticModel().goal_context.At(goal, "") switch
            {
                SCOPE_GLOBAL => 0,
                SCOPE_QUEST => ValueOf(goal) ?? 0,
                _ => model.goal_start_amount[goal],
            };
    }

    public override void Save() => _saved.SaveQuest(model.id, model);

    public override void RefreshProgressAll()
    {
        // A record from the server may be older than the row.
        if (model.progress?.Length != _goalsChecker.Length) model.progress = new float[_goalsChecker.Length];
        if (model.visual_progress?.Length != _goalsChecker.Length) model.visual_progress = new string[_goalsChecker.Length];
        var isDone = true;
        for (var goal = 0; goal < _goalsChecker.Length; goal++) isDone &= RefreshProgress(goal);
        if (isDone == model.is_completed) return;
        model.is_completed = isDone;
        if (isDone) Listener.OnQuestComplete(this);
    }

    private bool RefreshProgress(int goal)
    {
        float target = GetStaticModel().goal_value[goal];
        var value = ValueOf(goal) is { } counted ? Math.Min(counted - model.goal_start_amount.At(goal, 0), target) : 0;
        var before = model.progress![goal];
        var progress = target > 0 ? value / target : 1;
        if (progress != before || model.visual_progress![goal] is null)
        {
            model.progress[goal] = progress;
            model.visual_progress![goal] = string.Create(CultureInfo.InvariantCulture, $"{(decimal)value}/{(decimal)target}");
        }
        if (progress < 1) return false;
        if (before < 1) Listener.OnQuestGoalCompleted(this, goal);
        return true;
    }

    /// <summary>None without a checker: such a goal stays where it begins.</summary>
    private int? ValueOf(int goal) => _goalsChecker[goal]?.GetActualValue(GetStaticModel().goal_parameter.At(goal, ""));
}

/// <summary>The server says when it is complete.</summary>
public sealed class QuestControllerServer(
    QuestDynamicModel record, QuestStaticModel definition, IQuestEventListener listener, IQuestDataService data)
    : QuestController(record, definition, listener)
{
    private bool _hasNotifiedCompleted = record.is_completed;

    public override void SyncWithServer()
    {
        model = data.GetQuestServerModel(model.id) ?? model;
        if (_hasNotifiedCompleted || !model.is_completed) return;
        _hasNotifiedCompleted = true;
        Listener.OnQuestComplete(this);
    }
}

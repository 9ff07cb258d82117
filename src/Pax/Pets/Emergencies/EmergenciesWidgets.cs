using System.Numerics;
using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Shows how many patients of an emergency are served, are in the practice, and are still to be fetched.</summary>
public sealed class EmergenciesProgressWidget : Component
{
    private Picture _caseIcon = null!;
    private Label _caseName = null!, _healed = null!, _processed = null!, _toPickUp = null!;
    private AmbulancesTravelWidget _timeLeftAndVans = null!;
    private (int Healed, int Fetched)? _shown;

    [Inject] private readonly UIEmergenciesAdapter _adapter = null!;

    public void SetData(EmergencyController emergency)
    {
        _caseName.Text = _adapter.GetEmergencyTypeName(emergency);
        _caseIcon.Image = UIEmergenciesAdapter.GetEmergencyTypeSprite(emergency);
        _shown = null;
        _timeLeftAndVans.SetData(emergency);
    }

    public void Refresh(EmergencyController emergency)
    {
        var now = (emergency.Model.healedPatients, emergency.Model.fetchedPatients);
        if (now == _shown) return;
        _shown = now;
        _healed.Text = $"{now.healedPatients}";
        _processed.Text = $"{now.fetchedPatients - now.healedPatients}";
        _toPickUp.Text = $"{emergency.Model.RemainingPatientsToFetch}";
    }

    public void Tick(EmergencyController emergency)
    {
        Refresh(emergency);
        _timeLeftAndVans.Tick(emergency);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var caseRow = ui.Row(_caseIcon = ui.Icon("", 28), _caseName = ui.Label("AreaName", TextStyle.RowTitle)).Gap(8);
        caseRow.Align = Points.Middle;
        ui.Cards(Count("mood-happy", "UI_EMERGENCY_SERVED", out _healed), Count("meeting", "UI_EMERGENCY_WITH_US", out _processed),
            Count("bus", "UI_EMERGENCY_TO_FETCH", out _toPickUp));
        _timeLeftAndVans = ui.Part<AmbulancesTravelWidget>();

        Component Count(string icon, string key, out Label number)
        {
            var row = ui.Row(ui.Icon(icon, 28), number = ui.Label(key, TextStyle.Number)).Gap(6);
            row.Align = Points.Middle;
            return ui.Card(row, ui.Text(key, TextStyle.Caption, UIEmergenciesAdapter.Sheet));
        }
    }
}

/// <summary>Shows the time that is left for an emergency, and an icon for each vehicle that is on a trip.</summary>
public sealed class AmbulancesTravelWidget : Component
{
    private Label _name = null!;
    private ProgressBar _time = null!;
    private Repeated<Picture> _vans = null!;
    private int? _secondsShown;

    [Inject] private readonly AmbulancesSystem _ambulances = null!;
    [Inject] private readonly UIEmergenciesAdapter _adapter = null!;

    public void SetData(EmergencyController emergency)
    {
        _name.Text = _adapter.GetEmergencyName(emergency);
        _secondsShown = null;
        ShowVans();
    }

    public void Tick(EmergencyController emergency)
    {
        Object.ActiveSelf = emergency.Running;
        _time.Value = emergency.Progress;
        var seconds = (int)MathF.Ceiling(emergency.RemainingDuration);
        if (seconds == _secondsShown) return;
        _secondsShown = seconds;
        _time.Label.Text = seconds.ToLongReadableTime(World.Texts, 2, TIME_UNIT.SECOND, TIME_UNIT.DAY);
    }

    private void ShowVans() => _vans.Show([.. _ambulances.Ambulances.Where(van => van.Model.Traveling)],
        static (picture, van) => picture.Image = UIEmergenciesAdapter.GetDispatcherIcon(van.Model.DispatcherType));

    private void OnVanChanged(AmbulanceController _) => ShowVans();

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var vans = ui.Row().Gap(4);
        ui.Row(_name = ui.Label("EmergencyName", TextStyle.RowTitle).Share(), vans).High(30);
        _time = ui.Progress("EmergencyTime", "blue");
        _vans = new(vans, static (icons, _) => icons.Icon("", 30));
        _ambulances.AmbulanceChanged += OnVanChanged;
    }

    protected override void OnDestroyed() => _ambulances.AmbulanceChanged -= OnVanChanged;
}

/// <summary>Shows the rewards of an emergency as cards, with the button that collects them.</summary>
public sealed class EmergenciesRewardContainerWidget : Component
{
    private Repeated<EmergenciesRewardWidget> _rewards = null!;
    private Label _outcome = null!;
    private ButtonBase _claim = null!, _close = null!;
    private (eEmergencyState State, int Healed)? _shown;

    public Action OnCollect { get; set; } = null!;

    /// <summary>Called when the player presses a reward: with its description, and the object beside which to show it.</summary>
    public Action<string, SceneObject> OnExplain { get; set; } = null!;

    public void SetData(EmergencyController emergency)
    {
        _rewards.Show(emergency.Model.Rewards, static (card, reward) => card.SetData(reward));
        _shown = null;
    }

    public void Refresh(EmergencyController emergency)
    {
        var now = (emergency.State, emergency.Model.healedPatients);
        if (now == _shown) return;
        _shown = now;
        var isOver = emergency.RewardsPending;
        var isAnyRewardWon = emergency.Model.AnyRewardAchieved;
        var outcomeKey = isAnyRewardWon ? "UI_EMERGENCY_WON" : "UI_EMERGENCY_NOTHING_WON";
        _outcome.Text = World.Texts.Get(isOver ? outcomeKey : "UI_EMERGENCY_PRIZES_LATER", UIEmergenciesAdapter.Sheet);
        _claim.Object.ActiveSelf = isAnyRewardWon || !isOver;
        _close.Object.ActiveSelf = isOver && !isAnyRewardWon;
        _claim.Interactable = isOver;
        for (var i = 0; i < _rewards.Count; i++) _rewards[i].Refresh(emergency);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        var cards = ui.Cards();
        _outcome = ui.Label("Outcome", TextStyle.Message with { Size = 14 });
        _claim = ui.Button("EmergencyClaimButton", "UI_CLAIM_QUEST", () => OnCollect(), Tone.Green);
        _close = ui.Button("EmergencyCloseButton", "UI_ACCEPT", () => OnCollect(), Tone.Blue);
        _rewards = new(cards, (ui, index) => EmergenciesRewardWidget.Make(ui, index, OnExplain));
    }
}

/// <summary>Card of one reward. Its icon is grey until enough patients are served.</summary>
public sealed class EmergenciesRewardWidget : Component
{
    private Picture _icon = null!, _skillCharge = null!;
    private Label _goal = null!;
    private EmergencyRewardModel _reward = null!;

    [Inject] private readonly UIEmergenciesAdapter _adapter = null!;

    internal static EmergenciesRewardWidget Make(Layout ui, int index, Action<string, SceneObject> onExplain)
    {
        EmergenciesRewardWidget card = null!;
        var icon = ui.Icon("", 58);
        var charge = ui.Icon("plus", 22);
        var goal = ui.Label("Goal", TextStyle.Caption);
        Layout.Put(icon, charge.At(Vector2.One, Points.Middle, -4, -6));
        var row = ui.Row(icon);
        row.Align = Points.Middle;
        var button = ui.Choice($"EmergencyReward_{index}", () => onExplain(card.Description, card.Object), row, goal);
        return card = button.Wide(0).Share().Object.Add<EmergenciesRewardWidget>(made =>
        {
            made._icon = icon;
            made._skillCharge = charge;
            made._goal = goal;
        });
    }

    private string Description => _adapter.GetEmergencyRewardDescription(_reward.StaticModel);

    internal void SetData(EmergencyRewardModel reward)
    {
        _reward = reward;
        _icon.Image = _adapter.GetEmergencyRewardIcon(reward.StaticModel);
        _skillCharge.Object.ActiveSelf = reward.StaticModel.resource == eEmergencyRewardType.SKILL_CHARGE;
        _goal.Text = _adapter.GetEmergencyRewardPatientsGoal(reward);
    }

    internal void Refresh(EmergencyController emergency) =>
        _icon.Finish = emergency.Model.IsUnlocked(_reward) ? Finish.Plain : Finish.Grey;
}

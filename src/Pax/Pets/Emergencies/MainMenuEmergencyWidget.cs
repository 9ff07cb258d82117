using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

public enum eEmergencyWidgetState { IN_PROGRESS, FINISHED, FINISHED_WITH_REWARDS }

/// <summary>
/// At the edge of the main screen while there is an emergency: it leads to its menu, and to the prizes that wait there. No screen
/// has it yet.
/// </summary>
public sealed class MainMenuEmergencyWidget : Component, IFrame
{
    public const string Button = "EmergencyButton";

    private const float Width = 170, SlideSeconds = 0.4f;

    private readonly Dictionary<eEmergencyWidgetState, Component> _elements = [];
    private ButtonBase _button = null!;
    private ProgressBar _patients = null!;
    private Picture _healed = null!;
    private (eEmergencyWidgetState? State, int Healed, int Fetched) _shown;

    [Inject] private readonly EmergenciesSystem _emergencies = null!;
    [Inject] private readonly EmergenciesMenuController _menu = null!;

    public static MainMenuEmergencyWidget Make(Layout ui) => ui.Row().Object.Add<MainMenuEmergencyWidget>();

    public void OnFrame(float seconds)
    {
        if (_emergencies.CurrentEmergency is not { } emergency) Show(null, 0, 0);
        else Show(emergency.Running ? eEmergencyWidgetState.IN_PROGRESS
            : emergency.Model.AnyRewardAchieved ? eEmergencyWidgetState.FINISHED_WITH_REWARDS : eEmergencyWidgetState.FINISHED,
            emergency.Model.healedPatients, emergency.Model.fetchedPatients, emergency.Model.PatientsGoal);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _patients = ui.Progress("Fetched", "blue");
        var healed = _patients.Object.AddChild("Healed");
        healed.Add<Area>();
        _healed = healed.Dress("progress-green", catchesPointer: false).Inset(2.5f);
        Layout.Put(_patients, _patients.Label);
        _elements[eEmergencyWidgetState.IN_PROGRESS] = _patients;
        _elements[eEmergencyWidgetState.FINISHED] = Word("UI_EMERGENCY_OVER");
        _elements[eEmergencyWidgetState.FINISHED_WITH_REWARDS] = Word("UI_EMERGENCY_PRIZES");
        var content = ui.Row(ui.Icon("bus", 40), ui.Column([.. _elements.Values]).Share()).Gap(8);
        _button = ui.Choice(Button, () => _menu.ShowMenu(), content).Size(Width, 60).At(Vector2.Zero, Vector2.Zero, -Width);
        _button.Object.ActiveSelf = false;

        Component Word(string key) => ui.Text(key, TextStyle.CardTitle, UIEmergenciesAdapter.Sheet);
    }

    private void Show(eEmergencyWidgetState? state, int healed, int fetched, int goal = 1)
    {
        if ((state, healed, fetched) == _shown) return;
        if (state is null != _shown.State is null) Slide(isThere: state is not null);
        _shown = (state, healed, fetched);
        if (state is null) return;
        foreach (var (meant, element) in _elements) element.Object.ActiveSelf = meant == state;
        _patients.Value = (float)fetched / goal;
        _healed.Fill = (float)healed / goal;
        _patients.Label.Text = $"{healed}/{goal}";
    }

    /// <summary>In from the window's edge, and out there again.</summary>
    private void Slide(bool isThere)
    {
        World.Tweens.Kill(this);
        var area = _button.Object.Area!;
        _button.Object.ActiveSelf = true;
        World.Tweens.To(this, () => area.AnchoredPosition.X, x => area.AnchoredPosition = new(x, 0), isThere ? 0 : -Width, SlideSeconds)
            .Ease(isThere ? Ease.BackOut : Ease.BackIn).OnComplete(() => _button.Object.ActiveSelf = isThere);
    }
}

using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Something that happened while the player was busy. A tap on its banner leads there.</summary>
/// <param name="Source">What it is about, so that it can be taken back once the player has seen it.</param>
/// <param name="Title">Made when its turn comes, as the description: by then the language or a number may be another one.</param>
/// <param name="Focus">None for mere words: their banner can't be pressed, and has no arrow.</param>
/// <param name="IsStillTrue">
/// Asked when its turn comes, which may be minutes later: the player may have seen to it by then. What is always true needs none.
/// </param>
/// <param name="MustBeRead">It waits for a guide to end, and comes once more if it had to go before anybody could read it.</param>
/// <param name="Lasts">It stays as long as it is true, unless the player pushes it away.</param>
/// <param name="IsWarning">It comes before all others.</param>
public sealed record NotificationModel(
    object Source, Func<string> Title, Func<string> Description, string IconName, Action? Focus, Func<bool>? IsStillTrue = null,
    bool MustBeRead = false, bool Lasts = false, bool IsWarning = false)
{
    public bool IsTrue => IsStillTrue?.Invoke() != false;
}

/// <summary>
/// Tells what happened, one banner after the other, while the player looks at the city. One that comes up while a guide runs is
/// lost: the guide has the player's eyes.
/// </summary>
public sealed class NotificationsService(PaxUISystem uiSystem, ITutorialsSystem tutorials, World world, ZoneSigns? signs = null)
{
    private const float NotificationDelay = 2;

    private readonly List<NotificationModel> _queue = [];
    private NotificationWidget? _widget;
    private NotificationModel? _shown, _repeated;
    private PaxMenu? _menu;
    private float _secondsOverCity;
    private bool _isHeldBack, _isFocusing;

    private bool HasGuide => tutorials.ActiveTutorial is { } guide && guide.Id != nameof(eTutorial.ADOPTION);

    private bool IsShowing => _widget is { IsShowing: true };

    /// <summary>For so long no banner has been seen, and none waits.</summary>
    public float SecondsOfSilence { get; private set; }

    public void EnqueueNotification(NotificationModel model)
    {
        if (model.IsWarning && IsShowing) SendAway(comesAgain: !_widget!.IsRead);
        _queue.Insert(model.IsWarning ? 0 : _queue.Count, model);
    }

    /// <summary>A banner about it is shown, or waits for its turn.</summary>
    public bool IsTelling(object source) => IsShowing && ReferenceEquals(_shown!.Source, source)
        || _queue.Exists(model => ReferenceEquals(model.Source, source));

    /// <summary>The player has seen these things by himself. A banner that is shown already stays.</summary>
    public void RemoveNotificationsFromSource(params IEnumerable<object> sources) =>
        _queue.RemoveAll(model => sources.Any(source => ReferenceEquals(source, model.Source)));

    public void Tick(float deltaTime)
    {
        DropWhatIsSeen();
        var isCityCovered = uiSystem.IsMenuOpen || uiSystem.MainMenu.IsMoreOpen;
        _secondsOverCity = isCityCovered ? 0 : _secondsOverCity + deltaTime;
        var isFree = !_isHeldBack && !IsShowing;
        var mustHide = isCityCovered || HasGuide;
        if (_queue.Count > 0 && _secondsOverCity >= NotificationDelay && isFree && !(mustHide && _queue[0].MustBeRead)) ShowNext();
        if (mustHide && IsShowing)
        {
            // What went unread twice doesn't come a third time.
            SendAway(_shown!.Lasts || _shown.MustBeRead && !_widget!.IsRead && !ReferenceEquals(_shown, _repeated));
            _isHeldBack = true;
        }
        else if (!mustHide) _isHeldBack = false;
        if (IsShowing && _shown is { Lasts: true, IsTrue: false }) _widget!.Hide();
        SecondsOfSilence = IsShowing || _queue.Count > 0 ? 0 : SecondsOfSilence + deltaTime;
    }

    /// <summary>A menu still counts in the frame in which it goes: the build that it showed may have ended just then.</summary>
    private void DropWhatIsSeen()
    {
        for (var place = _queue.Count - 1; place >= 0 && _menu is not null; place--)
            if (_menu.Shows(_queue[place].Source)) _queue.RemoveAt(place);
        _menu = uiSystem.CurrentMenuInStack as PaxMenu;
    }

    /// <summary>A banner that is leaving already isn't called back.</summary>
    private void SendAway(bool comesAgain)
    {
        if (_widget!.Hide() && comesAgain) _queue.Insert(0, _repeated = _shown!);
    }

    private void ShowNext()
    {
        var next = _queue[0];
        _queue.RemoveAt(0);
        if (!next.IsTrue) return;
        _shown = next;
        _secondsOverCity = 0;
        _widget ??= Make();
        _widget.Show(_shown);
    }

    private NotificationWidget Make()
    {
        var widget = NotificationWidget.Make(uiSystem, model => world.Loop.Start(() => FocusOnNotification(model)));
        signs?.Crowd.Covers.Add(new(() => widget is { IsShowing: true } ? widget.Object.Area : null));
        return widget;
    }

    /// <summary>
    /// Leads to what a banner is about, once, after it has closed whatever is open by now. A menu that won't close keeps the player where
    /// he is.
    /// </summary>
    public async Task FocusOnNotification(NotificationModel model)
    {
        if (_isFocusing) return;
        (_isFocusing, _repeated) = (true, model); // Whoever taps it has read it.
        try
        {
            using var way = uiSystem.BeginWay();
            if (await uiSystem.CloseMenus(static _ => true)) model.Focus?.Invoke();
        }
        finally { _isFocusing = false; }
    }
}

using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>
/// The folder of all animals: its first page leads to the guests, the strays, the families and the album. Whichever page is
/// asked for last stands there in the end, alone, and only then is it told.
/// </summary>
public sealed class PetsMenu : PaxMenu
{
    private const float TransitionSeconds = 0.25f;

    /// <summary>How long badges wait after a coin: many land in a second, and badges ask who could be fetched for them.</summary>
    private const double SecondsAfterCoin = 0.5;

    private readonly List<PetsSubMenu> _subMenus = [];
    private PetsCategorySubMenu _categorySubMenu = null!;
    private PetsSubMenu? _currentSubMenu;
    private ButtonBase _backButton = null!;
    private Arrangement _body = null!;
    private Sequence? _switch;
    private double _refreshAt = double.PositiveInfinity;

    [Inject] private readonly PetsMenuController _controller = null!;
    [Inject] private readonly IEnumerable<PetsPage> _pages = null!;
    [Inject] private readonly IGameplayEventsListener _gameplayEvents = null!;

    private SubMenu Current => (SubMenu?)_currentSubMenu ?? _categorySubMenu;

    public override void Refresh()
    {
        _refreshAt = double.PositiveInfinity;
        Current.Refresh();
    }

    public override bool Shows(object thing) => Current.Shows(thing);

    public override void OnCurrencyRefresh()
    {
        if (_currentSubMenu is null) _refreshAt = Math.Min(_refreshAt, World.Clock.Time + SecondsAfterCoin);
        else _currentSubMenu.OnCurrencyRefresh();
    }

    public void ShowCategorySubMenu(bool instant) => SwitchTo(null, instant);

    /// <summary>The page that is there already stays as it is.</summary>
    public void ShowSubMenu(ePetsSubMenuType type, bool instant)
    {
        if (_currentSubMenu?.SubMenuType != type && FindPage(type) is { } page) SwitchTo(page, instant);
    }

    public void SelectStray(HomelessPetModel pet) => (FindPage(ePetsSubMenuType.RESCUE) as RescueSubMenu)?.Select(pet);

    /// <summary>From a page the way back leads to the first one.</summary>
    public override void OnAndroidBackButtonClicked()
    {
        if (_currentSubMenu is null) base.OnAndroidBackButtonClicked();
        else ShowCategorySubMenu(instant: false);
    }

    protected override void Compose(Layout ui)
    {
        _categorySubMenu = ui.Page<PetsCategorySubMenu>();
        _subMenus.AddRange(_pages.Select(page => page.Make(ui)));
        _categorySubMenu.Fill(_subMenus.Select(page => page.SubMenuType), type => _controller.ShowSubMenu(type, instant: false));
        foreach (var page in _subMenus) page.Share().Object.ActiveSelf = false;
        _body = ui.Column([_categorySubMenu, .. _subMenus]).Share();
        var popup = ui.Popup(PopupPlace.Middle, "", "icon_header_animals_", _body);
        _backButton = ui.Button<ButtonBase>("PetsBackButton", () => ShowCategorySubMenu(instant: false), Tone.Blue, ui.Icon("arrow-left", 26))
            .Size(52, 52).At(Vector2.One, Points.Right, -51);
        Layout.Put(popup.Folder, _backButton);
    }

    /// <summary>A page that was chosen just before is there already.</summary>
    protected override void PreShow()
    {
        if (_currentSubMenu is null) ShowCategorySubMenu(instant: true);
        Refresh();
    }

    /// <summary>Next time it begins with its first page.</summary>
    protected override void PostHide()
    {
        _switch?.Kill();
        foreach (var page in _subMenus)
            if (page.IsVisible) page.Hide().Complete();
        _currentSubMenu = null;
    }

    protected override void TickInternal(float deltaTime)
    {
        if (World.Clock.Time >= _refreshAt) Refresh();
        Current.Tick(deltaTime);
    }

    private PetsSubMenu? FindPage(ePetsSubMenuType type) => _subMenus.Find(page => page.SubMenuType == type);

    /// <param name="page">None for the first one.</param>
    private void SwitchTo(PetsSubMenu? page, bool instant)
    {
        _switch?.Kill();
        _currentSubMenu = page;
        var height = _body.Object.Area!.Rect.Height;
        _body.High(height);
        Popup!.Folder.KeepsHeight = false;
        _switch = World.Tweens.Sequence(this);
        foreach (var other in (SubMenu[])[_categorySubMenu, .. _subMenus])
            if (other != Current && other.IsVisible) _switch.Append(other.Hide());
        _switch.Append(Current.Show()).Join(ResizeFrom(height)).Join(ChangeTitle(page))
            .Append(() => _gameplayEvents.OnSubMenuSelected(page is null ? 0 : (int)page.SubMenuType + 1));
        if (instant) _switch.Complete();
    }

    /// <summary>Picture, title and the way back. What was broken off half-way begins whole.</summary>
    private Sequence ChangeTitle(PetsSubMenu? page)
    {
        var title = Popup!.Title;
        var icon = Popup.Icon;
        var back = _backButton.Object;
        icon.Object.LocalScale = Vector3.One;
        title.VisibleCharacters = -1;
        var sequence = World.Tweens.Sequence(this)
            .Append(icon.DOChangeIcon(page is null ? "icon_header_animals_" : PetsCategoryUtils.GetCategoryHeaderIconName(page.SubMenuType),
                TransitionSeconds))
            .Join(title.DOChangeText(World.Texts.Get(page is null ? "UI_PET_CATEGORY_MAIN"
                : PetsCategoryUtils.GetCategoryTitleKey(page.SubMenuType)), TransitionSeconds));
        return page is null
            ? sequence.Join(back.ScaleTo(0, TransitionSeconds).Ease(Ease.BackIn)).Append(() => back.ActiveSelf = false)
            : sequence.Insert(0, () => back.ActiveSelf = true).Join(back.ScaleTo(1, TransitionSeconds).Ease(Ease.BackOut));
    }

    /// <summary>The folder grows or shrinks to what the new page wants, and follows its content from then on.</summary>
    private Sequence ResizeFrom(float height)
    {
        const float natural = -1;
        var wanted = height;
        return World.Tweens.Sequence(this)
            .Append(() => wanted = _body.High(natural).Object.Area!.Rect.Height)
            .Append(World.Tweens.FromTo(this, 0, share => _body.High(height + (wanted - height) * share), 1, TransitionSeconds)
                .Ease(Ease.BackOutBy(Theme.PopupOvershoot)))
            .Append(() =>
            {
                _body.High(natural);
                Popup!.Folder.Steady();
            });
    }
}

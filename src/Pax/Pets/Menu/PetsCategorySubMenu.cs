using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>Where the texts and pictures of a page come from.</summary>
public static class PetsCategoryUtils
{
    public static string GetCategoryIconName(ePetsSubMenuType page) => $"pet_icon_category_{page.ToString().ToLowerInvariant()}";
    public static string GetCategoryHeaderIconName(ePetsSubMenuType page) => $"icon_header_{page.ToString().ToLowerInvariant()}";
    public static string GetCategoryTitleKey(ePetsSubMenuType page) => $"UI_PET_CATEGORY_{page}";

    /// <summary>Guides know the buttons by these.</summary>
    public static string GetButtonName(ePetsSubMenuType page) => page switch
    {
        ePetsSubMenuType.SHELTER => "PetsShelterButton",
        ePetsSubMenuType.RESCUE => "PetsRescueButton",
        ePetsSubMenuType.ADOPTION => "PetsAdoptionButton",
        _ => "PetsCollectionButton",
    };
}

/// <summary>How much waits on one page, or on all of them.</summary>
public sealed class RescueButtonAlertCalculator(RescueUIAdapter rescue, ePetsSubMenuType? page = null) : ButtonAlertCalculator
{
    protected override int Count() =>
        page is { } one ? rescue.GetPetsAlerts(one) : Enum.GetValues<ePetsSubMenuType>().Sum(rescue.GetPetsAlerts);
}

/// <summary>What can be done for strays, as their page counts it; and somebody who waits at the door, also without a basket.</summary>
public sealed class ActiveRescueAlertsCalculator(RescueUIAdapter rescue) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => rescue.IsRescueFinished(rescue.CurrentRescue) ? 1 : rescue.GetPetsAlerts(ePetsSubMenuType.RESCUE);
}

/// <summary>The first page of the animals' folder: a button for each other one.</summary>
public sealed class PetsCategorySubMenu : SubMenu
{
    private readonly List<Alert> _alerts = [];

    [Inject] private readonly RescueUIAdapter _rescue = null!;

    public void Fill(IEnumerable<ePetsSubMenuType> pages, Action<ePetsSubMenuType> onClick)
    {
        var ui = new Layout(Object);
        foreach (var pair in pages.Order().Chunk(2)) ui.Cards([.. pair.Select(Button)]);

        ButtonBase Button(ePetsSubMenuType page)
        {
            var button = ui.Door(PetsCategoryUtils.GetButtonName(page), PetsCategoryUtils.GetCategoryIconName(page),
                PetsCategoryUtils.GetCategoryTitleKey(page), () => onClick(page));
            _alerts.Add(new Alert(button.Object.GetBelow<Badge>(inactive: true)!, new RescueButtonAlertCalculator(_rescue, page)));
            return button;
        }
    }

    public override void Refresh()
    {
        foreach (var alert in _alerts) alert.Refresh();
    }
}

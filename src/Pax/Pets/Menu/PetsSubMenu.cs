using Autofac;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>The pages of the pets menu, in the order of their buttons.</summary>
public enum ePetsSubMenuType { SHELTER, RESCUE, ADOPTION, COLLECTION }

/// <summary>Base class for the pages of the pets menu.</summary>
public abstract class PetsSubMenu : SubMenu
{
    public abstract ePetsSubMenuType SubMenuType { get; }

    /// <summary>Called when the player's balance of a currency has changed while this page is shown.</summary>
    public virtual void OnCurrencyRefresh() { }
}

public static class PetsPages
{
    /// <summary>Adds a page to the pets menu, and its button to the menu's first page. Called by the module of the page's feature.</summary>
    public static void AddPetsPage<TPage>(this ContainerBuilder builder) where TPage : PetsSubMenu, new() =>
        builder.RegisterInstance(new PetsPage(ui => ui.Page<TPage>()));
}

/// <summary>Factory for one page of the pets menu. Modules register it, and the menu calls it once.</summary>
internal sealed record PetsPage(Func<Layout, PetsSubMenu> Make);

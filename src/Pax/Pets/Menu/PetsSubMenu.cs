using Autofac;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>The pages of the animals' folder, in the order of their buttons.</summary>
public enum ePetsSubMenuType { SHELTER, RESCUE, ADOPTION, COLLECTION }

/// <summary>One page of the animals' folder.</summary>
public abstract class PetsSubMenu : SubMenu
{
    public abstract ePetsSubMenuType SubMenuType { get; }

    /// <summary>A balance has changed while the page is open.</summary>
    public virtual void OnCurrencyRefresh() { }
}

public static class PetsPages
{
    /// <summary>A page and its button are there once a feature has brought them.</summary>
    public static void AddPetsPage<TPage>(this ContainerBuilder builder) where TPage : PetsSubMenu, new() =>
        builder.RegisterInstance(new PetsPage(ui => ui.Page<TPage>()));
}

internal sealed record PetsPage(Func<Layout, PetsSubMenu> Make);

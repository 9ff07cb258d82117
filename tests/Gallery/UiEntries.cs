using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Pax.Gallery;

[Entries]
public static class UiEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["widgets"] = world => Show<WidgetsPage>(world),
        ["main-screen"] = world => Show<MainScreen>(world),
        ["loading-screen"] = world => Show<LoadingScreen>(world).Progress = 0.6f,
        ["login-error"] = world => Show<LoginErrorPopup>(world).SetData(4),
        ["new-version"] = world => Show<NewVersionPopup>(world),
        ["session"] = world => Show<SessionPopup>(world),
    };

    /// <summary>One menu over a meadow, on a stack of its own.</summary>
    private static T Show<T>(World world) where T : Menu, new()
    {
        T menu = null!;
        world.Scenes.Add("Screens", scene =>
        {
            scene.Add<iPadCanvasScaler>();
            scene.Add<Picture>(picture => picture.Color = Color.Hex("#A3D26E"));
            var ui = scene.Add<UISystem>(made => made.InputModule = new FilteredInputModule(world));
            ui.Initialize();
            menu = ui.AddMenu<T>();
            menu.Initialize();
            ui.ShowMenu(menu);
        });
        world.Scenes.Load("Screens");
        return menu;
    }
}

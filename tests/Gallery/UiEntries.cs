using Autofac;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core;
using Torvane.Messaging;
using Torvane.Online;
using Torvane.UI;

namespace Pax.Gallery;

[Entries]
public static class UiEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["widgets"] = world => Open(world).Show<WidgetsPage>(),
        ["room-menu"] = world => Open(world).Show<RoomPage>(),
        ["main-screen"] = world => Open(world).ShowMainScreen(),
        ["main-screen-menu"] = world =>
        {
            var screens = Open(world);
            screens.ShowMainScreen();
            screens.Show<WidgetsPage>();
        },
        ["loading-screen"] = world => Open(world).Show<LoadingScreen>().onShow += screen => ((LoadingScreen)screen).Progress = 0.6f,
        ["login-error"] = world => Open(world).Show<LoginErrorPopup>().SetData(4),
        ["new-version"] = world => Open(world).Show<NewVersionPopup>(),
        ["session"] = world => Open(world).Show<SessionPopup>(),
    };

    private static Screens Open(World world)
    {
        Screens screens = null!;
        world.Scenes.Load("Gallery", scene =>
        {
            scene.Services = Services.Build(world, builder =>
            {
                builder.RegisterType<FilteredInputModule>().SingleInstance();
                builder.RegisterInstance(new GameSettings { URL_GOOGLE_PLAY = "https://pax.example" });
                builder.RegisterModule<DIMessageBusInstaller>();
                builder.RegisterType<CoreServerSettings>().SingleInstance();
                builder.RegisterType<SessionGuard>().SingleInstance();
            });
            screens = scene.AddChild("Screens").Add<Screens>();
            screens.Camera = new PaxCameraService(CityCamera.Make(scene));
            screens.Camera.Initialize();
        });
        return screens;
    }

    /// <summary>The interface and the camera of the game, without the game: every button opens the page of widgets.</summary>
    private sealed class Screens : UISystem, IFrame
    {
        public PaxCameraService? Camera { get; set; }

        public void OnFrame(float seconds)
        {
            Tick(seconds);
            Camera?.Tick(seconds);
        }

        public T Show<T>() where T : Menu, new()
        {
            var menu = _menusContainer.Object.GetBelow<T>(inactive: true) ?? AddMenu<T>();
            menu.Initialize();
            ShowMenu(menu);
            return menu;
        }

        public void ShowMainScreen()
        {
            var main = AddMainMenu<MainScreen>();
            main.onButtonClicked += name => _ = name == "ShopButton" ? (Menu)Show<NewVersionPopup>() : Show<WidgetsPage>();
            (string, string)[] amounts =
                [("MoneyTab", "8,460"), ("GemsTab", "385"), ("TokensTab", "24"), ("BuildersTab", "1/2"), ("InvestigatorsTab", "0/1"), ("PrestigeTab", "126")];
            foreach (var (tab, amount) in amounts) main.Object.FindBelow(tab)!.Get<Counter>()!.Text = amount;
            main.Object.FindBelow("QuestsButton")!.Get<HudButton>()!.Badge.Text = "3";
            main.Object.FindBelow("MerchantButton")!.Get<HudButton>()!.TimeLeft = "12:40";
            main.Initialize();
            ShowMainMenu();
        }

        protected override void OnCreated()
        {
            base.OnCreated();
            Initialize();
        }
    }
}

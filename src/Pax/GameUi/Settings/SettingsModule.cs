using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class SettingsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.AddMenu<SettingsMenu, SettingsMenuController>();
        builder.HudButton<SettingsMenuController>("SettingsButton", c => c.ShowMenu());
        builder.HudButton<SettingsMenuController>("SignInButton", c => c.OpenAccount(), isOn: c => c.HasSignedIn);
    }
}

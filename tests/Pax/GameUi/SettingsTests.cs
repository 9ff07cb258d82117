using System.Text.RegularExpressions;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.Core.Audio;
using Torvane.Online;
using Torvane.Pax.Game;
using Torvane.Pax.GameUi;
using Torvane.Pax.People;

namespace Pax.Tests.GameUi;

public sealed class SettingsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void Sound_and_language_change_at_once_and_are_kept()
    {
        using (var practice = Open())
        {
            practice.Game.Press("MusicSwitch", thenSeconds: 0.04);
            Assert.Contains(practice.World.Sound.Playing, voice => voice.Clip.Name == "ui_button_click");
            practice.Game.Press("PreviousLanguageButton");
            Assert.Equal("Español", Text(practice, "SettingsMenu", "Language"));
            practice.Game.Press("NextLanguageButton");
            practice.Game.Press("NextLanguageButton");
            Assert.Equal("Español", Text(practice, "SettingsMenu", "Language"));
            Assert.Equal("Ajustes", Text(practice, "SettingsMenu", "UI_HUD_SETTINGS"));
        }
        using (var practice = Open())
        {
            Assert.Equal("Español", Text(practice, "SettingsMenu", "Language"));
            Assert.Equal((true, false), (practice.Get<IMusicService>().IsMuted, practice.Get<ISoundService>().IsMuted));
        }
    }

    /// <summary>Of the old practice nothing is left but the account, which remembers what was paid.</summary>
    [Fact]
    public void A_new_practice_on_an_old_account_gets_its_bought_helpers_back()
    {
        using (var practice = Open())
        {
            practice.Do(() => practice.Get<InAppSystem>().Purchase(
                practice.Get<PaxGameStaticModel>().inApps["auto_food"], "Test", (PURCHASE_RESULT _) => { }));
            practice.World.Play(1);
            practice.Press("StoreConfirm");
            practice.World.Play(1);
            Assert.True(practice.Get<IManagerService>().HasManager("AUTO_FOOD"));
            practice.Save();
        }
        Directory.Delete(Path.Combine(_folder.FullName, "Save"), recursive: true);
        var server = new DirectoryInfo(Path.Combine(_folder.FullName, "server"));
        foreach (var copies in server.GetDirectories()) copies.Delete(recursive: true);
        var account = server.GetFiles("*.json").Single().FullName;
        File.WriteAllText(account, Regex.Replace(
            File.ReadAllText(account), "\"data_save_time\":\\d+", "\"data_save_time\":0").Replace("\"granted\"", "\"closed\""));

        using var next = Open();
        next.World.Play(3);
        Assert.True(next.Get<IManagerService>().HasManager("AUTO_FOOD"));
        next.Do(() => next.Get<IManagerService>().FireManager("AUTO_FOOD"));
        next.Press("RestorePurchasesButton");
        Assert.True(next.Get<IManagerService>().HasManager("AUTO_FOOD"));
        next.Press("SupportButton");
        next.World.Play(1);
        Assert.True(next.Game.Sees("HelpMenu"));
        Assert.False(next.Game.Sees("ContactButton"));
        Assert.Empty(next.Problems);
    }

    [Fact]
    public void The_account_is_tied_once_and_known_afterwards()
    {
        using (var before = new World(new WorldOptions { DataFolder = _folder.FullName }))
            before.Preferences.Set("HasTriedAuthentication", 1);
        var copied = "";
        using var practice = Open();
        practice.World.App.TextCopied += text => copied = text;
        practice.Game.Press("UserIdButton");
        Assert.NotEmpty(copied);
        practice.Game.Press("GenericPopupConfirm");

        Switch(practice);
        Assert.Contains("Done!", Answer(practice));
        practice.Game.Press("GenericPopupConfirm");
        practice.Game.UntilPlaying();

        var settings = practice.Get<SettingsMenuController>();
        Assert.True(settings.HasSignedIn);
        settings.ShowMenu();
        practice.World.Play(1);
        Switch(practice);
        Assert.False(settings.HasSignedIn);
        Switch(practice);
        Assert.Contains("know you", Answer(practice));

        // Who signs in with the button over the city sees at once what he has achieved.
        practice.Game.Press("GenericPopupConfirm");
        Switch(practice);
        practice.Game.Press("SettingsMenuClose");
        practice.Press("MoreButton");
        practice.Press("SignInButton");
        practice.Game.Until(() => practice.Game.Sees("AchievementsMenu"));
        Assert.True(settings.HasSignedIn);
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void An_account_that_cant_be_tied_now_holds_nobody_up()
    {
        using (var before = new World(new WorldOptions { DataFolder = _folder.FullName }))
            before.Preferences.Set("HasTriedAuthentication", 1);
        using var practice = Open();
        practice.IsServerCut = true;
        Switch(practice);
        practice.World.Play(30);
        var screens = practice.Get<PaxUISystem>();
        Assert.Equal("SettingsMenu", screens.CurrentMenuInStack?.Name);
        Assert.True(practice.Get<SettingsMenuController>().HasSignedIn);
        practice.Game.Press("SettingsMenuClose");
        Assert.False(screens.IsMenuOpen);
    }

    /// <summary>The menu has a switch for it where the server is elsewhere.</summary>
    private static void Switch(Practice practice)
    {
        Assert.False(practice.Game.Sees("SignInSwitch"));
        var settings = practice.Get<SettingsMenuController>();
        practice.Do(() => settings.OnSignInToggleChangeValue(!settings.HasSignedIn));
        practice.World.Play(0.6);
    }

    private static string Answer(Practice practice)
    {
        practice.Game.Until(() => practice.Game.Sees("GenericPopup"));
        practice.World.Play(1);
        return Text(practice, "GenericPopup", "Message");
    }

    private static string Text(Practice practice, string menu, string label) =>
        practice.World.Scenes.FindObject(menu)!.FindBelow(label)!.Get<Label>()!.Text;

    private Practice Open()
    {
        var practice = new Practice(_folder.FullName);
        practice.CloseMenus();
        practice.Game.Press("SettingsButton", thenSeconds: 1);
        return practice;
    }
}

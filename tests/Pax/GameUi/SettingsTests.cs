using System.Text.RegularExpressions;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.Core.Audio;
using Torvane.Online;

namespace Pax.Tests.GameUi;

public sealed class SettingsTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void Settings_for_sound_and_language_apply_at_once_and_are_kept_after_a_restart()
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

    /// <summary>Only the account on the server is left of the old practice. It records what was paid.</summary>
    [Fact]
    public void A_new_practice_on_an_old_account_gets_the_helpers_that_the_player_has_paid_for()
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
    public void A_player_who_signs_out_and_in_again_in_the_settings_is_recognised()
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

        // The button over the city signs the player in, and then opens his achievements.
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
    public void The_player_can_go_on_if_the_server_cannot_link_his_account_now()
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

    /// <summary>
    /// Signs the player in or out. Calls the controller, since the menu hides the switch while the server runs inside the game.
    /// </summary>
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

using Pax.Engine;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Game;

public sealed class NotSavedTests
{
    [Fact]
    public void A_warning_stays_while_the_game_cannot_be_saved_and_comes_back_after_the_player_closes_it()
    {
        using var folder = new TestFolder();
        using var game = new PlayedGame(folder.FullName).UntilPlaying();
        game.World.Play(3);
        game.Save();
        WaitForDisk(); // so that no file is being written while the folder is moved
        var elsewhere = $"{folder.FullName}-elsewhere";
        Directory.Move(folder.FullName, elsewhere);
        File.WriteAllText(folder.FullName, "");
        try
        {
            // The game is saved whenever all menus are closed.
            game.Press("BuildingsButton");
            game.Press(Key.Escape);
            game.Until(IsWarningVisible);
            game.World.Play(120, frame: 0.1f);
            Assert.True(IsWarningVisible());

            // Closing the warning hides it for some minutes.
            game.World.Scenes.FindAll<NotificationWidget>()[0].TryHide();
            game.World.Play(240, frame: 0.1f);
            Assert.False(IsWarningVisible());
            game.Until(IsWarningVisible, frame: 0.1f);
        }
        finally
        {
            WaitForDisk();
            File.Delete(folder.FullName);
            Directory.Move(elsewhere, folder.FullName);
        }
        game.Save();
        game.Until(() => !IsWarningVisible());

        bool IsWarningVisible()
        {
            WaitForDisk(); // otherwise thousands of frames could pass before a busy disk answers
            return game.World.Scenes.FindAll<NotificationWidget>().Exists(banner =>
                banner.IsShowing && banner.Object.FindBelow("Title")!.Get<Label>()!.Text == "Nothing is being saved");
        }

        void WaitForDisk() => game.World.Files.Exists("any"); // this call waits until all pending writes are done
    }
}

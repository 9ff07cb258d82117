using Pax.Engine;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Game;

public sealed class NotSavedTests
{
    [Fact]
    public void Who_plays_while_nothing_can_be_written_is_told_before_all_else_as_long_as_it_lasts()
    {
        using var folder = new TestFolder();
        using var game = new PlayedGame(folder.FullName).UntilPlaying();
        game.World.Play(3);
        game.Save();
        WaitForDisk(); // nobody writes while the folder goes
        var elsewhere = $"{folder.FullName}-elsewhere";
        Directory.Move(folder.FullName, elsewhere);
        File.WriteAllText(folder.FullName, "");
        try
        {
            // The game is saved whenever the player comes back to his city.
            game.Press("BuildingsButton");
            game.Press(Key.Escape);
            game.Until(IsTold);
            game.World.Play(120, frame: 0.1f);
            Assert.True(IsTold());

            // Whoever knows it may push it away for a while.
            game.World.Scenes.FindAll<NotificationWidget>()[0].TryHide();
            game.World.Play(240, frame: 0.1f);
            Assert.False(IsTold());
            game.Until(IsTold, frame: 0.1f);
        }
        finally
        {
            WaitForDisk();
            File.Delete(folder.FullName);
            Directory.Move(elsewhere, folder.FullName);
        }
        game.Save();
        game.Until(() => !IsTold());

        bool IsTold()
        {
            WaitForDisk(); // thousands of frames may pass before a busy one answers
            return game.World.Scenes.FindAll<NotificationWidget>().Exists(banner =>
                banner.IsShowing && banner.Object.FindBelow("Title")!.Get<Label>()!.Text == "Nothing is being saved");
        }

        void WaitForDisk() => game.World.Files.Exists("any"); // whoever asks waits for all that is being written
    }
}

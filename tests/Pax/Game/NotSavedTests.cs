using Pax.Engine;
using Pax.Tests.Game.Start;

namespace Pax.Tests.Game;

public sealed class NotSavedTests
{
    [Fact]
    public void Who_plays_while_nothing_can_be_written_is_told()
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
            game.Until(() =>
            {
                WaitForDisk(); // thousands of frames may pass before a busy one answers
                return game.World.Scenes.FindAll<Label>().Exists(label => label.Text == "Nothing is being saved");
            });
        }
        finally
        {
            WaitForDisk();
            File.Delete(folder.FullName);
            Directory.Move(elsewhere, folder.FullName);
        }

        void WaitForDisk() => game.World.Files.Exists("any"); // whoever asks waits for all that is being written
    }
}

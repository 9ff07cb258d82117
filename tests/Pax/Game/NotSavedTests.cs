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
        var elsewhere = $"{folder.FullName}-elsewhere";
        Directory.Move(folder.FullName, elsewhere);
        File.WriteAllText(folder.FullName, "");
        try
        {
            game.World.Scenes.FindObject("GameSystem")!.Get<GameSystem>()!.SaveGame(forceSave: true);
            game.Until(() => game.World.Scenes.FindAll<Label>().Exists(label => label.Text == "Nothing is being saved"));
        }
        finally
        {
            File.Delete(folder.FullName);
            Directory.Move(elsewhere, folder.FullName);
        }
    }
}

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
        foreach (var file in Directory.GetFiles(folder.FullName, "*", SearchOption.AllDirectories)) File.Delete(file);
        foreach (var file in Directory.GetDirectories(folder.FullName)) Directory.Delete(file, recursive: true);
        Directory.Delete(folder.FullName);
        File.WriteAllText(folder.FullName, "");
        try
        {
            game.World.Scenes.FindObject("GameSystem")!.Get<GameSystem>()!.SaveGame(forceSave: true);
            game.Until(() => game.World.Scenes.FindAll<Label>().Exists(label => label.Text == "Nothing is being saved"));
        }
        finally
        {
            File.Delete(folder.FullName);
            Directory.CreateDirectory(folder.FullName);
        }
    }
}

using System.Runtime.CompilerServices;
using Pax.Engine;
using Torvane.Core;
using Torvane.Kernel;
using Torvane.Online;

namespace Pax.Tests.Game.Start;

public sealed class StartTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void The_first_start_makes_a_player_the_next_one_knows_him()
    {
        string Play()
        {
            using var game = new PlayedGame(_folder.FullName).UntilPlaying();
            Assert.Equal(["Boot", "Game", "City"], game.World.Scenes.Open.Select(scene => scene.Name));
            Assert.Equal(("300", "50", "1"), (game.Text("MoneyTab/Number"), game.Text("GemsTab/Number"), game.Text("BuildersTab/Number")));
            Assert.Single(game.World.Sound.Playing);
            Assert.Empty(game.Problems);
            return game.Services.Resolve<UserModel>().id_user;
        }
        var id = Play();
        Assert.NotEmpty(id);
        Assert.Equal(id, Play());
    }
}

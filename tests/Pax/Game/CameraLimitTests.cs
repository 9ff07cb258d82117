using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game.Start;
using Torvane.Cameras;
using Torvane.Pax.Game.City;

namespace Pax.Tests.Game;

public sealed class CameraLimitTests
{
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void At_least_one_room_of_the_practice_stays_visible_however_far_the_player_drags_the_camera(int width, int height)
    {
        using var game = new PlayedGame(width: width, height: height).UntilPlaying();
        game.World.Play(3);
        var middle = new Vector2(width, height) / 2;
        var services = game.World.Scenes.Find("Game")!.Services!;
        var rooms = services.Resolve<IZonesSystem>().All<PaxZoneController>().Where(zone => zone.IsBuilt && !zone.HasParent).ToList();
        foreach (var zoom in new[] { 0f, 1 })
            foreach (var way in new Vector2[] { new(1, 1), new(-1, 1), new(1, -1), new(-1, -1) })
            {
                services.Resolve<IPaxCameraService>().ZoomFactor = zoom;
                for (var drag = 0; drag < 14; drag++) game.Drag(middle, middle + way * 240);
                game.World.Play(1);
                Assert.True(rooms.Exists(room => PointsOf(room).Any(point => IsSeen(game.World, point))),
                    $"No room is visible at zoom {zoom} after drags by {way}. The player can look at all rooms on offer (PracticeLimits). " +
                    "If a new one lies far away from the others, let it require a room in zones.json that a new practice doesn't have.");
            }
    }

    private static IEnumerable<Vector3> PointsOf(PaxZoneController room)
    {
        var zone = room.View!.Object.Get<CityZone>()!;
        for (var x = 0; x <= 4; x++)
            for (var z = 0; z <= 4; z++)
                yield return zone.Object.ToWorld(new Vector3(x * zone.Plot.Width / 4, 0, z * zone.Plot.Depth / 4));
    }

    private static bool IsSeen(World world, Vector3 place)
    {
        var pixel = world.MainCamera!.WorldToScreen(place);
        return pixel is { X: > 0, Y: > 0 } && pixel.X < world.Screen.Width && pixel.Y < world.Screen.Height;
    }
}

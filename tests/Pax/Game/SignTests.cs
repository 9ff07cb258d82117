using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game;

namespace Pax.Tests.Game;

public sealed class SignTests
{
    [Fact]
    public void Of_two_signs_over_each_other_the_nearer_one_gives_way_until_there_is_room()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var signs = practice.Get<ZoneSigns>().Troubles;
        var roof = new Vector3(36, 2, 2);
        var (far, near, aside) = (Put(roof), Put(roof - 0.2f * Vector3.UnitY), Put(roof + 6 * Vector3.UnitX));
        practice.World.Play(1);
        Assert.Equal((1, 0, 1), (AlphaOf(far), AlphaOf(near), AlphaOf(aside)));

        practice.Do(() => signs.Despawn(far));
        practice.World.Play(1);
        Assert.Equal(1, AlphaOf(near));

        TroubleSign Put(Vector3 place) => practice.Do(() =>
        {
            var sign = signs.Spawn()!;
            sign.Object.Position = place;
            sign.Show();
            return sign;
        });

        static float AlphaOf(WorldSign sign) => sign.Object.GetBelow<Group>()!.Alpha;
    }
}

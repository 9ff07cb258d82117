using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Who is about before the first client comes: neighbours with their pets, and now and then a car.</summary>
public static class StreetLife
{
    private const float Left = -40, Right = 88;

    /// <summary>The new practice: whoever stops in the street takes a look at it.</summary>
    private static readonly Vector3 s_sight = new(23.5f, 0, 19);

    /// <summary>
    /// Rounds through the streets, out on one side and back on the other. All who share one stop at the same places, so nobody
    /// catches up with anybody. The way of a guest and its new family stays free.
    /// </summary>
    private static readonly Stop[][] s_rounds =
    [
        [At(-10, 27), At(4.5f, 27, 3), At(22.4f, 27), At(23.5f, 24.8f, 5), At(23.9f, 27.6f), At(9, 27.6f), At(-10, 27.6f)],
        [At(3, 14.2f), At(20.3f, 14.4f, 4), At(36.4f, 14.2f, 3), At(36.4f, 14.9f), At(25, 14.9f), At(3, 14.9f)],
        [At(32.8f, 20.6f), At(36.6f, 20.6f, 5), At(43.6f, 20.6f)],
        [At(31.4f, 27.2f), At(47, 27.2f), At(47, 27.75f), At(31.4f, 27.75f, 4)],
        [At(4, 37.5f), At(24, 37.5f, 4), At(48, 37.5f), At(48, 38), At(24, 38), At(4, 38)],
        [At(-4, -10.8f), At(20, -10.8f), At(44, -10.8f), At(44, -10.1f), At(-4, -10.1f)],
    ];

    /// <summary>
    /// Who walks them: which round, from which of its stops, with which pet. Between the garden's fences a dog has no room to turn.
    /// </summary>
    private static readonly (int Round, int Stop, string Pet)[] s_walkers =
    [
        (0, 3, "BEAGLE_01"), (0, 5, ""), (0, 0, "SIAMESE_01"), (1, 4, ""), (1, 0, "PUG_01"), (1, 2, ""), (2, 2, ""),
        (3, 0, "PERSIAN_02"), (3, 2, ""), (4, 1, "HUSKY_01"), (4, 4, ""), (5, 1, "GREYHOUND_02"), (5, 3, ""),
    ];

    /// <summary>Those who stay where they are: where, which way they look, whether they have the first word, and their pet.</summary>
    private static readonly (float X, float Z, float Turn, bool Begins, string Pet)[] s_friends =
    [
        (21.9f, 25.5f, -70, true, "CHIHUAHUA_01"), (22.6f, 25.2f, 110, false, ""), (9.4f, 13.5f, -90, true, ""),
        (10.2f, 13.5f, 90, false, "PUG_02"), (17.6f, 26.4f, 180, false, "PERSIAN_01"), (12.3f, 41.2f, 200, true, "BEAGLE_02"),
        (36.4f, 6.6f, 120, false, "HUSKY_02"), (6.9f, 19.6f, 60, false, ""), (43, 14.6f, 150, true, "DALMATIAN_02"),
    ];

    private static readonly Color[] s_paints = Paint.Several("F0625A FFC93C 5FB2EE FFFDF6 6CC6A0");

    public static void Add(SceneObject scene)
    {
        Stay(scene, "CatOnTheWall", new Vector3(26.95f, 0.35f, 23), 170, Pets.Of("SIAMESE_02"), "sit", "sit", "idle");
        Stay(scene, "CatOnTheBoxes", new Vector3(24.5f, 0.64f, 12.6f), 210, Pets.Of("PERSIAN_02"), "sleep", "sleep", "sleep", "sit");
        for (var i = 0; i < s_walkers.Length; i++) Walker(scene, i);
        for (var i = 0; i < s_friends.Length; i++) Friend(scene, i);
        for (var i = 0; i < s_paints.Length; i++) Car(scene, i);
    }

    private static Stop At(float x, float z, float seconds = 0) => new(new Vector3(x, 0.02f, z), seconds);

    private static SceneObject Stay(SceneObject scene, string name, Vector3 place, float turn, Body body, params string[] habits)
    {
        var someone = scene.AddChild(name, place, turn);
        someone.Add(new Figure(body) { Offset = place.X });
        someone.Add(new Habit(habits));
        return someone;
    }

    private static void Walker(SceneObject scene, int number)
    {
        var (round, stop, pet) = s_walkers[number];
        var person = scene.AddChild($"Neighbour_{number + 1}");
        person.Add(new Figure(People.Of(Role.Client, number * 3 + 1)) { Offset = number * 0.7f });
        // Straight ahead: at its side it would be in the way of those who come towards it, or walk through benches.
        if (pet != "") person.AddChild(pet, new Vector3(0, 0, -0.7f)).Add(new Figure(Pets.Of(pet)) { Offset = number });
        person.Add(new Stroller { Way = s_rounds[round], Sight = s_sight }).StartAt(stop);
    }

    private static void Friend(SceneObject scene, int number)
    {
        var friend = s_friends[number];
        var person = Stay(scene, $"Friend_{number + 1}", new Vector3(friend.X, 0.02f, friend.Z), friend.Turn, People.Of(Role.Client, number * 5 + 2),
            friend.Begins ? ["talk", "idle"] : ["idle", "talk"]);
        if (ZoneWithChairsAt(scene.Parent!, person.Position) is { } zone) person.SetParent(zone.Neighbours);
        if (friend.Pet == "") return;
        var animal = person.AddChild(friend.Pet, new Vector3(0.65f, 0, -0.1f));
        animal.Add(new Figure(Pets.Of(friend.Pet)) { Offset = number });
        animal.Add(new Habit("sit", "idle", "sit", "happy"));
    }

    private static CityZone? ZoneWithChairsAt(SceneObject city, Vector3 place) => city.GetAllBelow<CityZone>(inactive: true)
        .Find(zone => zone.Chairs.Children.Any(chair => Vector3.Distance(chair.Position, place) < 0.5f));

    private static void Car(SceneObject scene, int number)
    {
        var isNear = number % 2 == 1;
        var (z, from, to) = isNear ? (34.6f, Left, Right) : (31.9f, Right, Left);
        var car = scene.AddChild($"Car_{number + 1}");
        car.Turn(isNear ? -90 : 90);
        car.Add(new Model(Street.Car(s_paints[number])));
        car.Add(new Stroller { Way = [At(from, z), At(to, z)], MetresPerSecond = 4, Jumps = true }).StartAt(0);
        car.LocalPosition = car.LocalPosition with { X = Left + (Right - Left) * (number + 0.64f) / s_paints.Length };
    }
}

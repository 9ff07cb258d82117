using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Neighbours with their pets on the pavement, and now and then a car: the street is never empty.</summary>
public static class StreetLife
{
    private const float Left = -30, Right = 78;

    private static readonly (float X, float Z, float ToX, PetKind? Pet)[] s_walks =
    [
        (6, 26.8f, 34, PetKind.Dog), (30, 27.2f, 12, null), (16, 27.3f, 44, PetKind.Cat), (-8, 27, 20, PetKind.Small),
        (24, 37.6f, 48, PetKind.Dog), (40, 38, 8, null),
        (9, 14.5f, 18, null), (46, 26.9f, 26, PetKind.Big), (-4, -10.4f, 36, PetKind.Dog), (44, -10.2f, 6, null),
        (20, 38.2f, -6, PetKind.Cat),
    ];

    /// <summary>Those who stay where they are: where, which way they look, what they do, and the pet at their side.</summary>
    private static readonly (float X, float Z, float Turn, string Animation, PetKind? Pet)[] s_friends =
    [
        (22, 25.5f, -70, "talk", PetKind.Dog), (22.8f, 25.2f, 100, "idle", null), (18.2f, 27.6f, 180, "happy", PetKind.Cat),
        (9.4f, 14.3f, -100, "talk", null), (10.2f, 14.2f, 80, "idle", PetKind.Small),
        (12.3f, 41.2f, 200, "idle", null), (36.4f, 6.6f, 120, "happy", PetKind.Dog), (6.9f, 19.6f, 60, "idle", null),
        (43, 14.6f, 150, "talk", PetKind.Big),
    ];

    private static readonly string[] s_paints = ["F0625A", "FFC93C", "5FB2EE", "FFFDF6"];

    public static void Add(SceneObject scene)
    {
        for (var i = 0; i < s_walks.Length; i++) Walker(scene, i);
        for (var i = 0; i < s_friends.Length; i++) Friend(scene, i);
        for (var i = 0; i < s_paints.Length; i++) Car(scene, i);
    }

    private static void Walker(SceneObject scene, int number)
    {
        var (x, z, toX, pet) = s_walks[number];
        var person = Person(scene, $"Neighbour_{number + 1}", x, z, number * 3 + 1, pet);
        person.Add(new Stroller { Way = [new Vector3(toX, 0.02f, z), new Vector3(x, 0.02f, z)],
            MetresPerSecond = 1.1f + number % 3 * 0.15f });
    }

    private static void Friend(SceneObject scene, int number)
    {
        var (x, z, turn, animation, pet) = s_friends[number];
        var person = Person(scene, $"Friend_{number + 1}", x, z, number * 5 + 2, pet);
        person.Turn(turn);
        person.Get<Figure>()!.Animation = animation;
    }

    private static SceneObject Person(SceneObject scene, string name, float x, float z, int look, PetKind? pet)
    {
        var person = scene.AddChild(name);
        person.LocalPosition = new Vector3(x, 0.02f, z);
        person.Add(new Figure(People.Of(Role.Client, look)) { Offset = look * 0.7f });
        if (pet is not { } kind) return person;
        var beside = person.AddChild("Pet");
        beside.LocalPosition = new Vector3(kind == PetKind.Big ? 0.9f : 0.6f, 0, -0.1f);
        beside.Add(new Figure(Pets.Of(kind, look)) { Offset = look });
        return person;
    }

    /// <summary>Each drives round a loop whose far ends nobody sees.</summary>
    private static void Car(SceneObject scene, int number)
    {
        var isNear = number % 2 == 0;
        var (z, from, to) = isNear ? (34.6f, Left, Right) : (31.9f, Right, Left);
        var car = scene.AddChild($"Car_{number + 1}");
        car.LocalPosition = new Vector3(Left + (Right - Left) * (0.2f + 0.23f * number), 0, z);
        car.Turn(isNear ? -90 : 90);
        car.Add(new Model(Street.Car(Paint.Hex(s_paints[number]))));
        car.Add(new Stroller { Way = [new Vector3(to, 0, z), new Vector3(to, -4, z), new Vector3(from, -4, z),
            new Vector3(from, 0, z)], MetresPerSecond = 4, Rests = false });
    }
}

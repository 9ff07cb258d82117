using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Neighbours with their pets on the pavement, and now and then a car: the street is never empty.</summary>
public static class StreetLife
{
    private const float Left = -30, Right = 78;

    private static readonly (float X, float Z, float ToX, PetKind? Pet)[] s_walks =
    [
        (6, 26.8f, 34, PetKind.Dog), (30, 27.2f, 12, null), (16, 27.3f, 44, PetKind.Cat), (-8, 27, 20, PetKind.Small), (24, 37.6f, 48, PetKind.Dog), (40, 38, 8, null),
        (9, 14.5f, 18, null), (46, 26.9f, 26, PetKind.Big), (-4, -10.4f, 36, PetKind.Dog), (44, -10.2f, 6, null), (20, 38.2f, -6, PetKind.Cat),
    ];

    private static readonly string[] s_paints = ["F0625A", "FFC93C", "5FB2EE", "FFFDF6"];

    public static void Add(SceneObject scene)
    {
        for (var i = 0; i < s_walks.Length; i++) Walker(scene, i);
        for (var i = 0; i < s_paints.Length; i++) Car(scene, i);
    }

    private static void Walker(SceneObject scene, int number)
    {
        var (x, z, toX, pet) = s_walks[number];
        var person = scene.AddChild($"Neighbour_{number + 1}");
        person.LocalPosition = new Vector3(x, 0.02f, z);
        person.Add(new Figure(People.Of(Role.Client, number * 3 + 1)) { Offset = number * 0.7f });
        if (pet is { } kind)
        {
            var beside = person.AddChild("Pet");
            beside.LocalPosition = new Vector3(kind == PetKind.Big ? 0.9f : 0.6f, 0, -0.1f);
            beside.Add(new Figure(Pets.Of(kind, number)) { Offset = number });
        }
        person.Add(new Stroller { Way = [new Vector3(toX, 0.02f, z), new Vector3(x, 0.02f, z)], MetresPerSecond = 1.1f + number % 3 * 0.15f });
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
        car.Add(new Stroller { Way = [new Vector3(to, 0, z), new Vector3(to, -4, z), new Vector3(from, -4, z), new Vector3(from, 0, z)], MetresPerSecond = 4, Rests = false });
    }
}

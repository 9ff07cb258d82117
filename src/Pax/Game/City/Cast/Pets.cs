using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

public enum PetKind { Cat, Dog, Small, Big }

/// <summary>Bodies of pets. All wear a collar; a number chooses the coat.</summary>
public static class Pets
{
    private static readonly Dictionary<(PetKind, int), Body> s_known = [];
    private static readonly Color[] s_coats = [.. "E9A25B F5E7CF 6B5A55 B98355 FFFDF6 9AA3B5".Split(' ').Select(Paint.Hex)];
    private static readonly Color s_eye = Paint.Hex("2B2740");

    private readonly record struct Look(PetKind Kind, Color Coat, Color Dark, Color Paws, double Size)
    {
        public bool IsDog => Kind is PetKind.Dog or PetKind.Big;
    }

    public static Body Of(PetKind kind, int look)
    {
        var coat = look % s_coats.Length;
        lock (s_known) return s_known.TryGetValue((kind, coat), out var body) ? body : s_known[(kind, coat)] = Make(Choose(kind, coat));
    }

    private static Look Choose(PetKind kind, int number)
    {
        var coat = s_coats[number];
        var size = kind switch { PetKind.Big => 1.9, PetKind.Small => 0.72, _ => 1.12 };
        return new Look(kind, coat, Color.Mix(coat, Paint.Hex("4A2F28"), 0.32f), kind == PetKind.Cat ? Paint.White : coat, size);
    }

    private static Body Make(Look look)
    {
        var (trunk, head, tail) = look.Kind switch
        {
            PetKind.Cat => (Cat(look), At(look, 0, 0.23, -0.15), At(look, 0, 0.22, 0.16)),
            PetKind.Small => (Rabbit(look), At(look, 0, 0.18, -0.08), At(look, 0, 0.08, 0.2)),
            _ => (Dog(look), At(look, 0, 0.27, -0.14), At(look, 0, 0.3, 0.22)),
        };
        var parts = new List<BodyPart> { new(Joint.Trunk, default, trunk), new(Joint.Head, head, Head(look)), new(Joint.Tail, tail, Tail(look)) };
        if (look.Kind != PetKind.Small)
        {
            var (front, hind) = (Leg(look, look.Paws), Leg(look, look.Dark));
            var (aside, ahead, height) = look.IsDog ? (0.07, 0.14, 0.18) : (0.06, 0.12, 0.14);
            parts.Add(new(Joint.LeftLeg, At(look, -aside, height, -ahead), front));
            parts.Add(new(Joint.RightLeg, At(look, aside, height, -ahead), front));
            parts.Add(new(Joint.RightLeg, At(look, -aside, height, ahead), hind));
            parts.Add(new(Joint.LeftLeg, At(look, aside, height, ahead), hind));
        }
        var height0 = (float)(look.Size * (look.Kind == PetKind.Small ? 0.55 : 0.52));
        return new Body([.. parts], At(look, 0, 0.08, 0.16), height0, (float)(look.Size * 0.24), IsPet: true);
    }

    private static Vector3 At(Look look, double x, double y, double z) => new Vector3((float)x, (float)y, (float)z) * (float)look.Size;

    private static Mesh Part(Look look, Action<Sculptor> recipe) => Sculptor.Make(part =>
    {
        part.CastsShadow = false;
        using (part.Place(0, 0, 0, scale: look.Size)) recipe(part);
    });

    private static Mesh Leg(Look look, Color color) => Part(look, leg =>
    {
        if (look.IsDog) leg.Box(0, -0.18, 0, 0.075, 0.18, 0.08, color, 0);
        else leg.Box(0, -0.14, 0, 0.06, 0.14, 0.065, color, 0);
    });

    private static Mesh Tail(Look look) => Part(look, tail =>
    {
        if (look.Kind == PetKind.Small) tail.Ball(0, 0, 0.05, 0.08, 0.13, Paint.White, 6);
        else if (look.Kind == PetKind.Cat)
            using (tail.Place(0, 0, 0, tip: 12)) tail.Box(0, 0, 0, 0.05, 0.32, 0.05, look.Dark, 0.015);
        else
            using (tail.Place(0, 0, 0, tip: 35)) tail.Box(0, 0, 0, 0.06, 0.2, 0.06, look.Dark, 0.02);
    });

    private static Mesh Dog(Look look) => Part(look, body =>
    {
        body.Box(0, 0.14, 0.03, 0.22, 0.2, 0.42, look.Coat, 0.05);
        body.Box(0, 0.25, -0.09, 0.24, 0.05, 0.06, Paint.Red, 0.01);
    });

    private static Mesh Cat(Look look) => Part(look, body =>
    {
        body.Box(0, 0.1, 0.02, 0.19, 0.19, 0.36, look.Coat, 0.05);
        for (var i = 0; i < 2; i++) body.Box(0, 0.285, 0.1 - i * 0.1, 0.15, 0.015, 0.045, look.Dark, 0);
        body.Box(0, 0.2, -0.08, 0.2, 0.04, 0.05, Paint.Hex("3E9BEA"), 0.01);
    });

    private static Mesh Rabbit(Look look) => Part(look, body =>
    {
        body.Ball(0, 0.02, 0.04, 0.2, 0.3, look.Coat, 8);
        body.Box(0, 0.16, -0.1, 0.17, 0.04, 0.14, Paint.Hex("FFC93C"), 0.01);
    });

    /// <summary>Measured from the neck.</summary>
    private static Mesh Head(Look look) => Part(look, head =>
    {
        switch (look.Kind)
        {
            case PetKind.Cat:
                head.Box(0, 0, -0.02, 0.28, 0.23, 0.22, look.Coat, 0.06);
                head.Box(0, 0.04, -0.13, 0.09, 0.05, 0.02, Paint.White, 0.01);
                head.Box(0, 0.08, -0.135, 0.035, 0.025, 0.02, Paint.Hex("F08A8A"), 0);
                foreach (var side in (int[])[-1, 1])
                {
                    head.Cone(side * 0.09, 0.21, -0.02, 0.065, 0.001, 0.11, look.Dark, 4);
                    head.Plate(side * 0.07, 0.09, -0.140, 0.042, 0.06, Paint.DarkLeaf);
                }
                break;
            case PetKind.Small:
                head.Box(0, 0, -0.05, 0.24, 0.22, 0.2, look.Coat, 0.06);
                head.Box(0, 0.07, -0.155, 0.04, 0.03, 0.015, Paint.Hex("F08A8A"), 0);
                foreach (var side in (int[])[-1, 1])
                {
                    using (head.Place(side * 0.06, 0.2, -0.02, tip: 8, roll: side * -8))
                    {
                        head.Box(0, 0, 0, 0.07, 0.28, 0.05, look.Coat, 0.02);
                        head.Box(0, 0.04, -0.025, 0.035, 0.2, 0.01, Paint.Hex("F7AFA8"), 0);
                    }
                    head.Plate(side * 0.07, 0.1, -0.160, 0.035, 0.05, s_eye);
                }
                break;
            default:
                head.Box(0, 0, -0.06, 0.27, 0.25, 0.24, look.Coat, 0.05);
                head.Box(0, 0.01, -0.2, 0.14, 0.11, 0.13, look.Kind == PetKind.Big ? Paint.White : Paint.Lighter(look.Coat, 0.5f), 0.03);
                head.Box(0, 0.09, -0.27, 0.06, 0.045, 0.03, s_eye, 0.01);
                foreach (var side in (int[])[-1, 1])
                {
                    head.Box(side * 0.15, 0.02, -0.03, 0.06, 0.21, 0.12, look.Dark, 0.02);
                    head.Plate(side * 0.07, 0.14, -0.190, 0.038, 0.055, s_eye);
                }
                break;
        }
    });
}

using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Meshes of small things around the neighbours' houses and along the street.</summary>
public static class Neighbourhood
{
    public static Mesh Pond { get; } = Stock.Get("pond", s =>
    {
        s.CastsShadow = false;
        s.Cone(0, 0.0, 0, 1.75, 1.7, 0.05, Paint.Hex("E9D3A6"), 14);
        s.Cone(0, 0.04, 0, 1.5, 1.5, 0.03, Paint.Hex("7CCBE6"), 14);
        s.Cone(0.2, 0.055, 0.15, 1.05, 1.05, 0.025, Paint.Hex("93D8EE"), 12);
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = Math.SinCos(i * 0.5236 + i % 3 * 0.1);
            s.Ball(sin * 1.62, 0, cos * 1.62, 0.16 + i % 3 * 0.05, 0.22 + i % 2 * 0.08,
                i % 2 == 0 ? Paint.Hex("D9D2C8") : Paint.Hex("C4BFBA"), 6);
        }
        s.Cone(-0.7, 0.08, 0.5, 0.2, 0.2, 0.02, Paint.Leaf, 7);
        s.Cone(-0.4, 0.08, 0.75, 0.15, 0.15, 0.02, Paint.LightLeaf, 7);
        s.Ball(-0.7, 0.09, 0.5, 0.08, 0.12, Paint.Hex("FF9FB2"), 5);
        s.Sway = 0.6;
        for (var i = 0; i < 5; i++)
            s.Cone(1.0 + i % 2 * 0.12, 0.05, -0.9 + i * 0.09, 0.03, 0.02, 0.6 + i % 3 * 0.12, Paint.DarkLeaf, 4);
    });

    public static Mesh Duck { get; } = Stock.Get("duck", s =>
    {
        s.CastsShadow = false;
        s.Box(0, 0, 0.02, 0.18, 0.14, 0.28, Paint.White, 0.05);
        s.Box(0, 0.12, -0.1, 0.12, 0.14, 0.12, Paint.White, 0.04);
        s.Box(0, 0.16, -0.19, 0.08, 0.04, 0.08, Paint.Orange, 0);
        s.Box(0, 0.08, 0.17, 0.1, 0.08, 0.06, Paint.White, 0);
        foreach (var x in (double[])[-0.062, 0.062]) s.Box(x, 0.2, -0.13, 0.01, 0.03, 0.03, Paint.Ink, 0);
    });

    /// <summary>A washing line between two posts.</summary>
    public static Mesh Laundry { get; } = Stock.Get("laundry", s =>
    {
        foreach (var x in (double[])[-1.3, 1.3]) s.Box(x, 0, 0, 0.08, 1.2, 0.08, Paint.DarkWood, 0);
        s.Box(0, 1.12, 0, 2.6, 0.02, 0.02, Paint.White, 0);
        s.Sway = 1;
        Color[] colors = [Paint.Coral, Paint.White, Paint.Hex("5FB2EE"), Paint.Gold, Paint.White];
        for (var i = 0; i < colors.Length; i++)
            s.Box(-1.0 + i * 0.48, 1.12 - (0.42 + i % 2 * 0.2), 0, 0.36, 0.42 + i % 2 * 0.2, 0.03, colors[i], 0);
    });

    public static Mesh Bicycle(Color color) => Stock.Get("bicycle", s =>
    {
        foreach (var z in (double[])[-0.42, 0.42])
            using (s.Place(0, 0.26, z, roll: 90))
            {
                s.Cone(0, -0.02, 0, 0.26, 0.26, 0.04, Paint.Tyre, 12);
                s.Cone(0, -0.025, 0, 0.2, 0.2, 0.05, Paint.Hex("D9DEE8"), 12);
            }
        // Rolled shapes cast no shadow. These boxes within the wheels cast it for them.
        foreach (var z in (double[])[-0.42, 0.42]) s.Box(0, 0.03, z, 0.03, 0.46, 0.24, Paint.Tyre, 0);
        s.Box(0, 0.42, 0, 0.06, 0.06, 0.7, color, 0);
        s.CastsShadow = false;
        using (s.Place(0, 0.26, 0.42, tip: -38)) s.Box(0, 0, 0, 0.046, 0.42, 0.04, color, 0);
        s.Box(0, 0.26, -0.36, 0.046, 0.5, 0.04, color, 0);
        s.Box(0, 0.74, -0.36, 0.46, 0.04, 0.05, Paint.Ink, 0);
        s.Box(0, 0.6, 0.2, 0.14, 0.06, 0.24, Paint.DarkWood, 0);
        s.Box(0, 0.52, -0.56, 0.3, 0.2, 0.22, Paint.Wood, 0.02);
    }, color);

    public static Mesh Hydrant { get; } = Stock.Get("hydrant", s =>
    {
        s.Cone(0, 0, 0, 0.17, 0.15, 0.06, Paint.Red, 8);
        s.Cone(0, 0.06, 0, 0.12, 0.12, 0.34, Paint.Red, 8);
        s.Ball(0, 0.38, 0, 0.14, 0.16, Paint.Hex("FF8A7A"), 8);
        s.CastsShadow = false;
        foreach (var x in (double[])[-0.15, 0.15]) s.Box(x, 0.22, 0, 0.08, 0.1, 0.1, Paint.Gold, 0);
    });

    public static Mesh Picnic { get; } = Stock.Get("picnic", s =>
    {
        s.CastsShadow = false;
        for (var i = 0; i < 16; i++)
            s.Floor(-0.8 + i % 4 * 0.4, -0.8 + i / 4 * 0.4, 0.4, 0.4, 0.02, (i + i / 4) % 2 == 0 ? Paint.Red : Paint.White);
        s.CastsShadow = true;
        s.Box(0.35, 0.02, -0.3, 0.44, 0.24, 0.3, Paint.Wood, 0.02);
        s.CastsShadow = false;
        s.Ball(-0.3, 0.02, 0.2, 0.14, 0.22, Paint.Hex("7FC25E"), 7);
        s.Cone(0.1, 0.02, 0.35, 0.12, 0.14, 0.03, Paint.White, 9);
        s.Box(0.1, 0.05, 0.35, 0.12, 0.06, 0.1, Paint.Hex("F2B84B"), 0);
    });

    public static Mesh StreetSign { get; } = Stock.Get("street sign", s =>
    {
        s.Box(0, 0, 0, 0.07, 1.6, 0.07, Paint.Ink, 0);
        s.CastsShadow = false;
        s.Box(0, 1.3, 0, 1.0, 0.26, 0.06, Paint.Hex("2468B0"), 0.02);
        s.Box(0, 1.4, -0.035, 0.74, 0.06, 0.02, Paint.White, 0);
        using (s.Place(0, 1.0, 0, turn: 90)) s.Box(0, 0, 0, 0.9, 0.24, 0.06, Paint.Hex("1F8A4C"), 0.02);
    });
}

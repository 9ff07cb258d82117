using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Meshes for zones that aren't built: dust sheets and a padlock where one is for sale, or the things of a building site.</summary>
public static class Sites
{
    private static readonly Color s_sheet = Paint.Hex("D8D6E0"), s_fold = Paint.Hex("C4C3D2");

    /// <summary>A piece of furniture under a grey sheet.</summary>
    public static Mesh DustSheet(double width, double height, double depth) => Stock.Get("dust sheet", s =>
    {
        s.Box(0, 0, 0, width + 0.12, height * 0.35, depth + 0.12, s_fold, 0.06);
        s.Box(0, height * 0.2, 0, width, height * 0.8, depth, s_sheet, 0.09);
    }, (width, height, depth));

    /// <summary>A standing padlock, 1 m tall, which marks a zone that is for sale.</summary>
    public static Mesh Padlock { get; } = Stock.Get("padlock", s =>
    {
        s.Box(0, 0, 0, 0.8, 0.62, 0.3, Paint.Orange, 0.08);
        foreach (var x in (double[])[-0.22, 0.22]) s.Box(x, 0.56, 0, 0.12, 0.3, 0.12, Paint.Hex("9AA3B8"), 0.03);
        s.Box(0, 0.82, 0, 0.56, 0.13, 0.12, Paint.Hex("AEB7C8"), 0.03);
        s.CastsShadow = false;
        s.Cone(0, 0.32, -0.13, 0.09, 0.09, 0.05, Paint.Ink, 8);
        s.Box(0, 0.2, -0.15, 0.08, 0.18, 0.03, Paint.Ink, 0);
        s.Box(0, 0.5, -0.15, 0.6, 0.05, 0.02, Paint.Hex("FFE07A"), 0);
    });

    /// <summary>A yellow and white fence along x, for building sites.</summary>
    public static Mesh Fence(double length) => Stock.Get("site fence", s =>
    {
        var count = Math.Max(1, (int)Math.Round(length / 1.0));
        for (var i = 0; i <= count; i++) s.Box(-length / 2 + length * i / count, 0, 0, 0.12, 0.56, 0.12, Paint.Hex("E9752B"), 0.02);
        for (var i = 0; i < count; i++)
            s.Box(-length / 2 + length * (i + 0.5) / count, 0.36, 0, length / count - 0.1, 0.14, 0.07,
                i % 2 == 0 ? Paint.Gold : Paint.White, 0.015);
    }, length);

    public static Mesh Bricks { get; } = Stock.Get("bricks", s =>
    {
        for (var row = 0; row < 3; row++)
            for (var i = 0; i < 4 - row; i++)
                s.Box(-0.54 + i * 0.37 + row * 0.18, row * 0.17, 0, 0.35, 0.16, 0.3,
                    (i + row) % 2 == 0 ? Paint.Hex("E9794F") : Paint.Hex("F08D60"), 0.02);
    });

    public static Mesh Planks { get; } = Stock.Get("planks", s =>
    {
        for (var i = 0; i < 6; i++)
            using (s.Place(i % 2 * 0.05, i / 2 * 0.08, i % 2 * 0.19 - 0.1, turn: i * 3 % 5))
                s.Box(0, 0, 0, 1.5, 0.075, 0.17, i % 2 == 0 ? Paint.Wood : Paint.LightWood, 0);
    });

    public static Mesh Cone { get; } = Stock.Get("traffic cone", s =>
    {
        s.Box(0, 0, 0, 0.36, 0.05, 0.36, Paint.Hex("E9752B"), 0);
        s.Cone(0, 0.05, 0, 0.14, 0.09, 0.18, Paint.Hex("F0803A"), 8);
        s.Cone(0, 0.23, 0, 0.09, 0.065, 0.09, Paint.White, 8);
        s.Cone(0, 0.32, 0, 0.065, 0.02, 0.13, Paint.Hex("F0803A"), 8);
    });

    public static Mesh Sand { get; } = Stock.Get("sand", s =>
    {
        s.Cone(0, 0, 0, 0.6, 0.1, 0.42, Paint.Hex("EBC987"), 9);
        using (s.Place(0.25, 0.2, -0.2, tip: -20, roll: 10))
        {
            s.Box(0, 0, 0, 0.04, 0.8, 0.04, Paint.DarkWood, 0);
            s.Box(0, -0.16, 0, 0.18, 0.22, 0.03, Paint.Metal, 0);
        }
    });

    public static Mesh Mixer { get; } = Stock.Get("mixer", s =>
    {
        foreach (var x in (double[])[-0.3, 0.3]) s.Box(x, 0, 0, 0.07, 0.5, 0.5, Paint.Dark, 0);
        using (s.Place(0, 0.42, 0, tip: -40))
        {
            s.Cone(0, 0, 0, 0.2, 0.34, 0.3, Paint.Gold, 10);
            s.Cone(0, 0.3, 0, 0.34, 0.2, 0.3, Paint.Hex("FFD35C"), 10);
            s.Cone(0, 0.59, 0, 0.17, 0.17, 0.02, Paint.Dark, 10);
        }
    });

    /// <summary>Pegs and a string around a piece of lawn, with a small sign. They mark the ground of a future shelter area.</summary>
    public static Mesh PegsAroundFutureArea(double width, double depth) => Stock.Get("pegs", s =>
    {
        foreach (var x in (double[])[-width / 2, width / 2])
            foreach (var z in (double[])[-depth / 2, depth / 2]) s.Box(x, 0, z, 0.09, 0.4, 0.09, Paint.Wood, 0);
        s.CastsShadow = false;
        foreach (var z in (double[])[-depth / 2, depth / 2]) s.Box(0, 0.3, z, width, 0.025, 0.025, Paint.White, 0);
        foreach (var x in (double[])[-width / 2, width / 2]) s.Box(x, 0.3, 0, 0.025, 0.025, depth, Paint.White, 0);
        s.CastsShadow = true;
        s.Box(width / 2 - 0.7, 0, depth / 2 - 0.5, 0.08, 0.6, 0.08, Paint.DarkWood, 0);
        s.Box(width / 2 - 0.7, 0.45, depth / 2 - 0.45, 0.6, 0.36, 0.05, Paint.LightWood);
        s.CastsShadow = false;
        using (s.Place(width / 2 - 0.7, 0.63, depth / 2 - 0.41, turn: 180, scale: 0.55)) s.Paw(Paint.DarkWood);
    }, (width, depth));
}

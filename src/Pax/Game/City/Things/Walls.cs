using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>How a room is painted: its wall colour, and its floor of tiles or planks with a rug on it.</summary>
public sealed record Decor(Color Wall, Color Floor, Color OtherFloor, bool IsWood = false, Color? Rug = null)
{
    /// <summary>Along the top of the walls, and round what is fine.</summary>
    public Color Trim { get; init; } = Paint.White;
    public bool HasCurtains { get; init; }

    /// <summary>What later levels of a room are known by: new tiles, gilded walls, curtains, and marble at last.</summary>
    public Decor At(int look)
    {
        var decor = this;
        if (look >= 4) decor = decor with { IsWood = false, Floor = Paint.Lighter(Wall, 0.72f), OtherFloor = Paint.Lighter(Wall, 0.5f) };
        if (look >= 5) decor = decor with { Trim = Paint.Gold };
        if (look >= 6) decor = decor with { HasCurtains = true, Rug = Rug is null ? null : Paint.Darker(Wall, 0.12f) };
        if (look >= 7) decor = decor with { Floor = Paint.Hex("F7F4EE"), OtherFloor = Paint.Hex("E4DFE6") };
        return decor;
    }

    public static Decor Of(string kind) => kind switch
    {
        "CONSULTATION" => new(Paint.Blue, Paint.Hex("E0A96B"), Paint.Hex("D79E60"), true, Paint.Hex("8ACBEA")),
        "RAY" => new(Paint.Hex("55B98C"), Paint.Hex("C98A5B"), Paint.Hex("C08052"), true, Paint.Hex("8FD3AE")),
        "SURGERY" => new(Paint.Hex("D9605B"), Paint.Hex("B9744E"), Paint.Hex("AF6A46"), true, Paint.Hex("EE8C7C")),
        "WAREHOUSE" => new(Paint.Hex("F2B84B"), Paint.Hex("C9D3E2"), Paint.Hex("BCC8DA")),
        "DELIVERYROOM" => new(Paint.Hex("FF9838"), Paint.Hex("FFD98A"), Paint.Hex("F9CB6C")),
        "MONEY_VAULT" => new(Paint.Hex("5B6B8C"), Paint.Hex("B7C2D4"), Paint.Hex("A9B5C9")),
        "SHOP" => new(Paint.Hex("3DBB6B"), Paint.Hex("CDEFD9"), Paint.Hex("BCE5CB")),
        "MEETING" => new(Paint.Hex("8B6BE0"), Paint.Hex("D9CCF2"), Paint.Hex("CDBDEC")),
        "FOOD_AREA" => new(Paint.Coral, Paint.Hex("FFDCC2"), Paint.Hex("FBD0B2")),
        "LODGING" => new(Paint.Coral, Paint.Hex("FFE0D2"), Paint.Hex("FBD3C2")),
        "BATH_AREA" => new(Paint.Coral, Paint.Hex("BFE7F2"), Paint.Hex("B0DDEB")),
        _ => new(Paint.Teal, Paint.Hex("FFE9C4"), Paint.Hex("FADDAE")),
    };

    /// <summary>Nobody was here for years.</summary>
    public static Decor Dusty { get; } = new(Paint.Hex("9C9DAE"), Paint.Hex("B6B8C8"), Paint.Hex("ADAFC0"));
}

public static class Walls
{
    private const double Thick = 0.18, Sill = 0.28;

    /// <summary>Floor and walls of a room, measured from its back left corner.</summary>
    public static void Room(this Sculptor s, Plot plot, Decor decor)
    {
        s.RoomFloor(plot.Width, plot.Depth, decor);
        foreach (var side in Enum.GetValues<Side>())
        {
            // The neighbour to the right or in front brings the wall that both share.
            if (side == Side.East && LindenStreet.Plots.Any(other =>
                other.IsHouse && other.X == plot.X + plot.Width && other.Z == plot.Z && other.Depth == plot.Depth)) continue;
            using (s.Along(plot, side)) s.Wall(plot, side, decor);
        }
    }

    /// <summary>Measured along a side, its inside towards +z.</summary>
    private static Sculptor.Scope Along(this Sculptor s, Plot plot, Side side) => side switch
    {
        Side.North => s.Place(0, 0, 0),
        Side.West => s.Place(0, 0, plot.Depth, turn: 90),
        Side.South => s.Place(plot.Width, 0, plot.Depth, turn: 180),
        _ => s.Place(plot.Width, 0, 0, turn: -90),
    };

    private static double Where(Plot plot, Door door) => door.Side switch
    {
        Side.North => door.Middle - plot.X,
        Side.South => plot.X + plot.Width - door.Middle,
        Side.West => plot.Z + plot.Depth - door.Middle,
        _ => door.Middle - plot.Z,
    };

    private static void Wall(this Sculptor s, Plot plot, Side side, Decor decor)
    {
        var length = side is Side.North or Side.South ? plot.Width : plot.Depth;
        var height = HeightOf(plot, side);
        var from = 0.0;
        foreach (var door in plot.Doors.Where(door => door.Side == side).OrderBy(door => Where(plot, door)))
        {
            var middle = Where(plot, door);
            s.Stretch(from, middle - door.Width / 2, height, decor, HasRoomForPicture);
            s.Doorway(middle, door.Width, decor);
            from = middle + door.Width / 2;
        }
        s.Stretch(from, length, height, decor, HasRoomForPicture);

        // Behind shelves only slivers of its frame would show, and a low wall has no room for one over the stars.
        bool HasRoomForPicture(double x) => (side, plot.Kind) switch
        {
            (Side.North, "WAREHOUSE") => false,
            (Side.North, "CONSULTATION" or "RAY" or "SURGERY") when x > length - 2.4 => false,
            (Side.North, _) => height > 1.5 || FindPlaceOfStars(plot) is not { } stars || Math.Abs(x - stars) >= 0.5,
            (Side.West, "SHOP") => x < length - 1, // A stand fills the corner.
            _ => true,
        };
    }

    /// <summary>High only where nothing of ours lies behind; cut down towards the camera.</summary>
    internal static double HeightOf(Plot plot, Side side) => side switch
    {
        Side.South or Side.East => Sill,
        Side.North => plot.Z == 0 ? 1.7 : 1.15,
        _ when LindenStreet.Plots.Any(other => other.IsHouse && other.Z == plot.Z && other.Ground.Right == plot.X) => Sill,
        _ => plot.X == 1 ? 1.7 : 1.15,
    };

    /// <summary>From the left, where neither furniture nor a door hides the wall from the player.</summary>
    internal static float? FindPlaceOfStars(Plot plot) => plot.Kind switch
    {
        "CONSULTATION" or "RAY" or "SURGERY" => 2.14f,
        "RECEPTION" => 4.17f,
        "MONEY_VAULT" => 0.85f,
        "SHOP" => 6.45f,
        _ => null,
    };

    private static void Stretch(this Sculptor s, double from, double to, double height, Decor decor, Predicate<double> hasRoomForPicture)
    {
        if (to - from < 0.05) return;
        var middle = (from + to) / 2;
        var length = to - from;
        s.Box(middle, 0, 0, length + Thick, height, Thick, Paint.Wall, 0);
        s.CastsShadow = false;
        // A gilded wall lies over a plain one where they meet.
        var gilt = decor.Trim == Paint.White ? 0 : 0.004;
        s.Box(middle, height, 0, length + 0.26 + gilt, 0.07 + gilt, 0.26 + gilt, decor.Trim, 0.02);
        if (height > 1)
        {
            s.Box(middle, 0, 0.095, length, height * 0.44, 0.03, decor.Wall, 0);
            s.Box(middle, height * 0.44, 0.1, length, 0.05, 0.05, decor.Trim, 0);
            if (decor != Decor.Dusty) s.Hangings(from, to, height, decor, hasRoomForPicture);
        }
        s.CastsShadow = true;
    }

    /// <summary>Windows on the high walls, pictures on all.</summary>
    private static void Hangings(
        this Sculptor s, double from, double to, double height, Decor decor, Predicate<double> hasRoomForPicture)
    {
        var count = (int)((to - from) / 1.3);
        for (var i = 0; i < count; i++)
        {
            var x = from + (to - from) * (i + 0.5) / count;
            if (height > 1.5 && i % 2 == 0)
            {
                s.Box(x, height * 0.52, 0.1, 0.95, 0.68, 0.05, Paint.White, 0);
                foreach (var pane in (double[])[-0.22, 0.22])
                    s.Box(x + pane, height * 0.52 + 0.06, 0.12, 0.38, 0.56, 0.04, Paint.Hex("9CD6EC"), 0);
                if (decor.HasCurtains) s.Curtains(x, height * 0.52, decor.Wall);
                continue;
            }
            if (!hasRoomForPicture(x)) continue;
            var y = height > 1.5 ? height * 0.62 : height * 0.56;
            s.Box(x, y, 0.1, 0.34, 0.3, 0.04, i % 3 == 0 ? Paint.LightWood : Paint.Gold, 0);
            s.Box(x, y + 0.04, 0.115, 0.25, 0.22, 0.03, Paint.White, 0);
            s.Box(x, y + 0.08, 0.125, 0.13, 0.12, 0.03, Paint.Files[(int)(x * 7) % 5], 0);
        }
    }

    private static void Curtains(this Sculptor s, double x, double y, Color color)
    {
        foreach (var side in (int[])[-1, 1]) s.Box(x + side * 0.45, y - 0.08, 0.15, 0.17, 0.8, 0.07, Paint.Darker(color, 0.1f), 0.02);
        s.Box(x, y + 0.7, 0.16, 1.16, 0.05, 0.06, Paint.DarkGold, 0);
    }

    /// <summary>Two posts in the room's colour, and a mat.</summary>
    private static void Doorway(this Sculptor s, double middle, double width, Decor decor)
    {
        foreach (var side in (int[])[-1, 1])
        {
            s.Box(middle + side * (width / 2 - 0.02), 0, 0, 0.16, 0.58, 0.28, decor.Wall, 0.03);
            s.CastsShadow = false;
            s.Box(middle + side * (width / 2 - 0.02), 0.58, 0, 0.2, 0.06, 0.3, decor.Trim, 0.02);
            s.CastsShadow = true;
        }
        s.Floor(middle - width / 2 + 0.1, -0.35, width - 0.2, 0.7, 0.045, Paint.Lighter(decor.Wall, 0.1f));
        s.Floor(middle - width / 2 + 0.18, -0.27, width - 0.36, 0.54, 0.05, Paint.Lighter(decor.Wall, 0.3f));
    }

    internal static void RoomFloor(this Sculptor s, double width, double depth, Decor decor)
    {
        if (decor.IsWood) s.PlankFloor(width, depth, decor);
        else s.TileFloor(0, 0, width, depth, 0.03, decor.Floor, decor.OtherFloor);
        if (decor.Rug is { } rug) s.Rug(new Rect(0.7f, 0.75f, (float)width - 1.4f, (float)depth - 1.9f), rug);
    }

    internal static void Rug(this Sculptor s, Rect ground, Color color)
    {
        var line = ground.Grown(-0.12f);
        var middle = ground.Grown(-0.17f);
        s.Border(ground, line, 0.04, color);
        s.Border(line, middle, 0.045, Paint.Lighter(color, 0.35f));
        s.Floor(middle, 0.05, color);
    }

    internal static void Floor(this Sculptor s, Rect ground, double y, Color color) =>
        s.Floor(ground.X, ground.Y, ground.Width, ground.Height, y, color);

    /// <summary>The ground around something flat. What lies below that is left out: hidden ground takes time to draw, too.</summary>
    internal static void Border(this Sculptor s, Rect ground, Rect inside, double y, Color color)
    {
        foreach (var piece in ground.Without(inside.Grown(-0.02f))) s.Floor(piece, y, color);
    }

    internal static void TileFloor(this Sculptor s, double x, double z, double width, double depth, double y, Color one,
        Color other, double size = 0.9)
    {
        var columns = (int)Math.Round(width / size);
        var rows = (int)Math.Round(depth / size);
        columns = Math.Max(1, columns);
        rows = Math.Max(1, rows);
        s.Floor(x, z, width, depth, y, one);
        for (var row = 0; row < rows; row++)
            for (var column = row % 2; column < columns; column += 2)
                s.Floor(x + width * column / columns, z + depth * row / rows, width / columns, depth / rows, y + 0.004, other);
    }

    private static void PlankFloor(this Sculptor s, double width, double depth, Decor decor)
    {
        s.Floor(0, 0, width, depth, 0.03, decor.Floor);
        var rows = (int)(depth / 0.31);
        for (var row = 0; row < rows; row++)
            for (double x = row * 7 % 5 * 0.45 - 0.9, i = row; x < width; x += 1.6, i++)
            {
                var from = Math.Max(0, x);
                var to = Math.Min(width, x + 1.6);
                if (to <= from || (i + row) % 3 == 0) continue;
                s.Floor(from, depth * row / rows, to - from, depth / rows, 0.034,
                    (i + row) % 3 == 1 ? decor.OtherFloor : Paint.Lighter(decor.Floor, 0.08f));
            }
    }
}

namespace Torvane.Pax.Game.City;

/// <summary>Where each zone of the city lies, in metres. x runs along the street, and z from the back of the block to the street.</summary>
public static class LindenStreet
{
    private const Side N = Side.North, S = Side.South, W = Side.West;

    public static IReadOnlyList<Plot> Plots { get; } =
    [
        new("RECEPTION", 19, 16, 9, 7, "", new Door(S, 23.5f, 2), new Door(N, 20.5f, 2)),
        .. Row("RECEPTION_BOOTH_{0:00}", "RECEPTION", 3, 22, 16, 2, 3),
        new("CONSULTATION_01", 14, 8, 5, 5, "", new Door(S, 17.8f)),
        new("CONSULTATION_02", 9, 8, 5, 5, "", new Door(S, 12.8f)),
        new("CONSULTATION_03", 21, 0, 5, 5, "", new Door(S, 24.8f)),
        new("RAY_01", 1, 8, 6, 5, "", new Door(S, 5.8f)),
        new("RAY_02", 8, 0, 6, 5, "", new Door(S, 12.8f)),
        new("SURGERY_01", 14, 0, 7, 5, "", new Door(S, 19.8f)),
        new("SURGERY_02", 1, 0, 7, 5, "", new Door(S, 6.8f)),
        new("WAREHOUSE", 21, 8, 12, 5, "", new Door(S, 23), new Door(S, 31, 1.6f)),
        .. Named("WAREHOUSE", 21, 8, 2, 4, 6,
            "SHELF_MEDICINE", "SHELF_BANDAGES", "SHELF_TOOLS", "SHELF_TOYS", "SHELF_BATH", "SHELF_FOOD"),
        new("DELIVERYROOM_01", 33, 8, 6, 5, "", new Door(S, 36, 3)),
        .. Row("DELIVERY_BOOTH_{0:00}", "DELIVERYROOM_01", 4, 33, 8, 1.5f, 2.5f),
        new("GHOST_DELIVERY_BOOTH", 34, 10.6f, 1.5f, 1.5f, "DELIVERYROOM_01"),
        new("MONEY_VAULT", 28, 16, 4, 4, "", new Door(N, 30)),
        new("SHOP", 10, 16, 9, 7, "", new Door(N, 17.5f), new Door(S, 12.5f, 1.4f)),
        .. Named("SHOP", 10, 16, 2, 2, 3,
            "STAND_MEDICINES", "STAND_BANDAGES", "STAND_TOOLS", "STAND_FOOD", "STAND_BATH", "STAND_TOYS"),
        new("LODGING", 30, 21, 7, 4, "", new Door(W, 23, 1)),
        .. Row("KENNEL_CAT_{0:00}", "LODGING", 4, 30, 21, 1.75f, 1.5f),
        .. Row("KENNEL_DOG_{0:00}", "LODGING", 4, 30, 23.5f, 1.75f, 1.5f),
        new("FOOD_AREA", 33, 16, 5, 4, "", new Door(N, 35.5f), new Door(S, 35.5f)),
        new("BATH_AREA", 38, 21, 5, 4, "", new Door(N, 40.5f)),
        new("PLAY_AREA", 39, 16, 6, 4, "", new Door(S, 42)),
        new("RESCUE", 13, 28.5f, 6, 2.5f, "", new Door(N, 16, 5)),
        new("TABBIT", 15.5f, 23.5f, 3, 2.5f, "", new Door(S, 17, 2)),
        new("TREE_HOUSE", 40, 9, 4, 4, "", new Door(S, 42)),
        new("TREE_BED_01", 40.2f, 9.2f, 1.6f, 1.4f, "TREE_HOUSE"),
        new("TREE_BED_02", 42.2f, 9.2f, 1.6f, 1.4f, "TREE_HOUSE"),
        new("MEETING_01", 27.5f, 0, 7, 5, "", new Door(S, 31.8f)),
    ];

    /// <summary>The ground outside the rooms on which people can walk. The ids are names for these pieces, not for zones.</summary>
    public static IReadOnlyList<Plot> Paths { get; } =
    [
        new("HALL_A", 1, 13, 38, 3), new("HALL_B", 1, 5, 32, 3), new("PASSAGE_EAST", 19, 8, 2, 5), new("PASSAGE_WEST", 7, 8, 2, 5),
        new("LAWN_WALK", 39, 13, 6, 3), new("GARDEN_GATE", 32, 16, 1, 4), new("GARDEN_PATH", 28, 20, 17, 1),
        new("SIDE_PATH", 28, 21, 2, 5), new("FRONT_PATH", 21.5f, 23, 4, 3), new("SHOP_PATH", 11.5f, 23, 2, 3),
        new("PAVEMENT", 0, 26, 46, 2.5f),
    ];

    public static Plot Find(string id) => Plots.First(plot => plot.Id == id);

    public static IEnumerable<Plot> PartsOf(Plot parent) => Plots.Where(plot => plot.Parent == parent.Id);

    /// <summary>Numbered zones of equal size, side by side from left to right.</summary>
    private static IEnumerable<Plot> Row(string idFormat, string parent, int count, float x, float z, float width, float depth) =>
        Enumerable.Range(0, count).Select(i => new Plot(string.Format(idFormat, i + 1), x + i * width, z, width, depth, parent));

    /// <summary>Zones of equal size with these ids, in rows one behind the other.</summary>
    private static IEnumerable<Plot> Named(string parent, float x, float z, float width, float depth, int zonesPerRow, params string[] ids)
    {
        const int rowDistance = 3;
        return ids.Select((id, i) => new Plot(id, x + i % zonesPerRow * width, z + i / zonesPerRow * rowDistance, width, depth, parent));
    }
}

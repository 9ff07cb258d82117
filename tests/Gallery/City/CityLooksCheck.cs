using Pax.Engine;

namespace Pax.Gallery;

/// <summary>No surfaces in the city flicker, and all furniture can be seen.</summary>
internal sealed class CityLooksCheck : IContentCheck
{
    private const string Furnished = "city-furnished";

    /// <summary>Gallery entries that together show each room and thing in each of its states, and each kind of neighbours.</summary>
    private static readonly string[] s_entries =
    [
        Furnished, "city-growing", "city-alive", "city", "rooms", "rooms-for-sale", "rooms-building", "rooms-growing", "places-growing",
        "furniture", "staff", "pets",
    ];

    public void Run(ContentReport report) => s_entries.AsParallel().ForAll(entry => Check(report, entry));

    private static void Check(ContentReport report, string entry)
    {
        using var world = new World();
        using (world.Loop.Enter()) CityEntries.All[entry](world);
        world.Play(1); // New furniture drops into its place first.
        var city = new CitySurfaces(world);
        foreach (var (place, what) in TornSurfaces.Find(city).DistinctBy(tear => tear.What)) report.Fault($"gallery {entry}, {place}", what);
        if (entry != Furnished) return;
        foreach (var piece in HiddenFurniture.Find(city)) report.Fault($"gallery {entry}, {piece}", HiddenFurniture.Fault);
    }
}

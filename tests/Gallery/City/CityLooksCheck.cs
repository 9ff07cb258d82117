using Pax.Engine;

namespace Pax.Gallery;

/// <summary>No surface in the city tears, and what the player buys for it is seen.</summary>
internal sealed class CityLooksCheck : IContentCheck
{
    private const string Furnished = "city-furnished";

    /// <summary>Among them are all rooms and things in all their states, and each kind of neighbours side by side.</summary>
    private static readonly string[] s_states =
    [
        Furnished, "city-growing", "city-alive", "city", "rooms", "rooms-for-sale", "rooms-building", "rooms-growing", "places-growing",
        "furniture", "staff", "pets",
    ];

    public void Run(ContentReport report) => s_states.AsParallel().ForAll(state =>
    {
        using var world = new World();
        using (world.Loop.Enter()) CityEntries.All[state](world);
        world.Play(1); // New furniture comes down.
        var city = new CitySurfaces(world);
        foreach (var (place, what) in TornSurfaces.Find(city).DistinctBy(tear => tear.What)) report.Fault($"{state}, {place}", what);
        if (state != Furnished) return;
        foreach (var piece in HiddenFurniture.Find(city)) report.Fault(piece, "Something hides it from the player");
    });
}

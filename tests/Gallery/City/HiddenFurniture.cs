using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>
/// Finds furniture that the player can't see well, because walls or roofs hide more than a quarter of it. Also finds the stars over a room, if
/// anything at all hides more than a quarter of them.
/// </summary>
internal static class HiddenFurniture
{
    public const string Fault = "More than a quarter of this object is hidden from the player: move it, or lower what stands before it";

    /// <summary>The share of an object's surface that may be hidden.</summary>
    private const float MostHidden = 0.25f;

    /// <summary>The names of all hidden objects, as <see cref="CitySurfaces.NameOf"/> gives them.</summary>
    public static IEnumerable<string> Find(CitySurfaces city) =>
        city.Triangles.Where(surface => IsChecked(surface.Thing)).GroupBy(surface => surface.Thing)
            .Where(surfaces => HiddenShare(surfaces.Key, surfaces, city) > MostHidden)
            .Select(surfaces => CitySurfaces.NameOf(surfaces.Key));

    private static bool IsChecked(SceneObject thing) =>
        thing.Name is Interior.Built or CityZone.Stars || thing.Name.StartsWith("Chair_");

    private static float HiddenShare(SceneObject thing, IEnumerable<Triangle> surfaces, CitySurfaces city) =>
        surfaces.Where(surface => city.IsCovered(surface.Middle, other => CanHide(other, thing))).Sum(SizeOf) / surfaces.Sum(SizeOf);

    /// <summary>Whether an object counts if it hides this thing. Only walls and roofs count for furniture, and everything for stars.</summary>
    private static bool CanHide(SceneObject other, SceneObject thing) =>
        thing.Name == CityZone.Stars ? other != thing : other.Name is "Shell" or "House";

    private static float SizeOf(Triangle surface) => Vector3.Cross(surface.B - surface.A, surface.C - surface.A).Length();
}

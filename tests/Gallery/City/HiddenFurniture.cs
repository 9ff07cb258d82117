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
        from surface in city.Triangles
        where surface.Thing.Name is Interior.Built or CityZone.Stars || surface.Thing.Name.StartsWith("Chair_")
        group surface by surface.Thing into piece
        where piece.Where(surface => city.IsCovered(surface.Middle, thing => Hides(thing, piece.Key))).Sum(SizeOf)
            > MostHidden * piece.Sum(SizeOf)
        select CitySurfaces.NameOf(piece.Key);

    private static bool Hides(SceneObject thing, SceneObject piece) =>
        piece.Name == CityZone.Stars ? thing != piece : thing.Name is "Shell" or "House";

    private static float SizeOf(Triangle surface) => Vector3.Cross(surface.B - surface.A, surface.C - surface.A).Length();
}

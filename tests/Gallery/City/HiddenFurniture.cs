using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>
/// Finds furniture that the player can't see: a wall or a roof hides more than a quarter of it. The stars over a room count too, and for
/// them anything that is in the way.
/// </summary>
internal static class HiddenFurniture
{
    public const string Fault = "Walls or roofs hide more than a quarter of it from the player";

    /// <summary>The share of the surface that may be hidden.</summary>
    private const float MostHidden = 0.25f;

    /// <summary>The names of all hidden pieces, each with its room.</summary>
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

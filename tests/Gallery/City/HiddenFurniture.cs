using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>
/// Whoever buys something wants to see it: neither a wall nor a roof stands before it. Nothing at all hides the stars that he gets for it.
/// </summary>
internal static class HiddenFurniture
{
    private const float MostHidden = 0.25f;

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

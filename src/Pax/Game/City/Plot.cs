using Pax.Engine;

namespace Torvane.Pax.Game.City;

public enum Side { North, South, West, East }

/// <summary>An opening in a wall; its middle is measured along the street for north and south, across it for west and east.</summary>
public readonly record struct Door(Side Side, float Middle, float Width = 1.2f);

/// <summary>The ground of a zone: its back left corner and its size in metres. Doors stand where the city has them.</summary>
/// <param name="Parent">The zone that it lies in.</param>
public sealed record Plot(string Id, float X, float Z, float Width, float Depth, string Parent = "", params Door[] Doors)
{
    /// <summary>The id without its number: what kind of place it is.</summary>
    public string Kind { get; } = char.IsAsciiDigit(Id[^1]) ? Id[..^3] : Id;

    public bool IsHouse => Kind is "RECEPTION" or "CONSULTATION" or "RAY" or "SURGERY" or "WAREHOUSE" or "DELIVERYROOM"
        or "MONEY_VAULT" or "SHOP" or "MEETING";

    /// <summary>Whether a built zone has a floor over all of its ground.</summary>
    public bool HasFloor => IsHouse || Kind == "LODGING" || Kind.EndsWith("_AREA");

    /// <summary>One kind of paper or goods is kept there.</summary>
    public bool IsShelf => Kind.StartsWith("SHELF_");

    public Rect Ground => new(X, Z, Width, Depth);
}

using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

public enum ZoneState { NotYetPossible, ForSale, BuildingSite, Built }

/// <summary>A zone where it stands in the city. It shows one look at a time, or the roof over it.</summary>
public sealed class CityZone : Component
{
    private SceneObject? _look;

    public Plot Plot { get; init; } = null!;
    public SceneObject Roof { get; private set; } = null!;

    public void Show(ZoneState state, int look = 1)
    {
        _look?.Destroy();
        Roof.ActiveSelf = state == ZoneState.NotYetPossible;
        _look = state switch
        {
            ZoneState.NotYetPossible => null,
            ZoneState.ForSale => Make("00"),
            ZoneState.BuildingSite => Make($"{look:00}_Building"),
            _ => Make($"{look:00}"),
        };
    }

    /// <summary>Furniture that was bought stands there; the rest is as it was found.</summary>
    public void Furnish(Predicate<string> isBought)
    {
        foreach (var piece in _look?.Children ?? [])
        {
            if (piece.FindChild(Interior.Built) is not { } built) continue;
            built.ActiveSelf = isBought(piece.Name);
            if (piece.FindChild(Interior.Before) is { } before) before.ActiveSelf = !built.ActiveSelf;
        }
    }

    protected override void OnCreated()
    {
        Object.Position = new Vector3(Plot.X, 0, Plot.Z);
        Roof = Object.AddChild("Roof");
        ZoneLooks.Roof(new Interior(Roof, Plot, 0));
        Roof.ActiveSelf = false;
    }

    private SceneObject? Make(string suffix) => World.Templates.Make($"{ZoneLooks.Folder}/{Plot.Id}_{suffix}", Object);
}

using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

public enum ZoneState { NotYetPossible, ForSale, BuildingSite, Built }

/// <summary>
/// A zone where it stands in the city. It shows one look at a time, or the roof over it. Below it lie "Chairs", which are bought
/// one by one, "Places" where people stand, and the points for whatever floats above it.
/// </summary>
public sealed class CityZone : Component
{
    /// <summary>The layer of all that a tap on the city can mean.</summary>
    public const string TapLayer = "Gameplay";

    private SceneObject? _look;

    public Plot Plot { get; init; } = null!;
    public SceneObject Roof { get; private set; } = null!;
    public SceneObject Chairs { get; private set; } = null!;
    public SceneObject Places { get; private set; } = null!;

    /// <summary>The floor that people walk on once it is built, with the doors that lead there.</summary>
    public SceneObject Ground { get; private set; } = null!;

    /// <summary>How far the camera stays away when it looks at this zone: 0 closest, 1 farthest.</summary>
    public float Zoom => Plot.Parent != "" ? 0 : Plot.Width > 8 ? 0.3f : 0.1f;

    public void Show(ZoneState state, int look = 1)
    {
        _look?.Destroy();
        Roof.ActiveSelf = state == ZoneState.NotYetPossible;
        Chairs.ActiveSelf = Ground.ActiveSelf = state == ZoneState.Built;
        _look = state switch
        {
            ZoneState.NotYetPossible => null,
            ZoneState.ForSale => Make("00"),
            ZoneState.BuildingSite => Make($"{look:00}_Building"),
            _ => Make($"{look:00}"),
        };
        Furnish(_ => true);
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

    /// <summary>So many chairs stand there.</summary>
    public void ShowChairs(int count)
    {
        for (var i = 0; i < Chairs.Children.Count; i++) Chairs.Children[i].ActiveSelf = i < count;
    }

    protected override void OnCreated()
    {
        Object.Position = new Vector3(Plot.X, 0, Plot.Z);
        Roof = Object.AddChild("Roof");
        ZoneLooks.Roof(new Interior(Roof, Plot, 0));
        Chairs = Object.AddChild("Chairs");
        Places = Object.AddChild("Places");
        Ground = Object.AddChild("Ground");
        Roof.ActiveSelf = Chairs.ActiveSelf = Ground.ActiveSelf = false;
        var chairs = new Interior(Chairs, Plot, 1);
        foreach (var place in City.Places.ChairsOf(Plot)) AddPlace(AddChair(chairs, place), place with { X = 0, Z = 0, Turn = 0 });
        foreach (var place in City.Places.Of(Plot)) AddPlace(Places, place);
        if (Plot.Parent == "") AddGround();
        AddCollider();
        AddPoints();
    }

    private void AddGround()
    {
        Ground.Add(new Ground(Plot.Width, Plot.Depth, hasWalls: true));
        foreach (var door in Plot.Doors)
        {
            var place = door.Side switch
            {
                Side.North => new Vector3(door.Middle - Plot.X, 0, 0),
                Side.South => new Vector3(door.Middle - Plot.X, 0, Plot.Depth),
                Side.West => new Vector3(0, 0, door.Middle - Plot.Z),
                _ => new Vector3(Plot.Width, 0, door.Middle - Plot.Z),
            };
            Ground.AddChild("Door", place).Add(new Doorway { Width = door.Width });
        }
    }

    /// <summary>A tap has one meaning: what lies in a room lets it through to the room, except shelves and courier counters.</summary>
    private void AddCollider()
    {
        var (isPart, isBought) = (Plot.Parent != "", Plot.Kind == "DELIVERY_BOOTH" || Plot.IsShelf);
        if (Plot.Kind is "WAREHOUSE" or "MEETING" || isPart && !isBought) return;
        var back = Plot.Kind == "DELIVERYROOM" ? 2.5f : 0;
        Object.Layer = TapLayer;
        Object.Add(new Collider { Center = new Vector3(Plot.Width / 2, 0.5f, (back + Plot.Depth) / 2),
            Size = new Vector3(Plot.Width, 1, Plot.Depth - back) });
    }

    /// <summary>Where the camera looks, and where signs float: over the far wall, over the middle and at the near wall.</summary>
    private void AddPoints()
    {
        var (middle, height) = (Plot.Width / 2, Plot.IsHouse ? 1.7f : 1);
        Object.AddChild("ZoomPoint", new Vector3(middle, 0, Plot.Depth / 2));
        Object.AddChild("UpgradePoint", new Vector3(middle, height + 0.4f, 0.1f));
        Object.AddChild("BuildPoint", new Vector3(middle, height, Plot.Depth / 2));
        Object.AddChild("DocumentsPoint", new Vector3(middle, height + 0.2f, Plot.Depth * 0.3f));
        Object.AddChild("PricePoint", new Vector3(middle, 0.3f, Plot.Depth));
    }

    private static void AddPlace(SceneObject parent, Place place)
    {
        var count = parent.Children.Count(child => child.Name.StartsWith(place.Kind + "_", StringComparison.Ordinal));
        parent.AddChild($"{place.Kind}_{count + 1}", new Vector3(place.X, 0.03f + place.Height, place.Z), place.Turn);
    }

    private SceneObject AddChair(Interior chairs, Place place)
    {
        var number = Chairs.Children.Count + 1;
        var mesh = Plot.Kind switch
        {
            "FOOD_AREA" => Garden.Bowl,
            "BATH_AREA" => Garden.Tub,
            "PLAY_AREA" => Garden.ToyRing,
            _ => Furniture.Armchair(Paint.Cushions[(number + Plot.Id.Length + Plot.Id[^1]) % Paint.Cushions.Length]),
        };
        return chairs.Put($"Chair_{number}", mesh, place.X, place.Z, place.Turn, scale: Plot.IsHouse ? 0.84 : 1);
    }

    private SceneObject? Make(string suffix) => World.Templates.Make($"{ZoneLooks.Folder}/{Plot.Id}_{suffix}", Object);
}

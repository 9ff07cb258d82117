using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>The conveyor belt in front of a shelf. Boxes start at its back end and fall through a trap door at its front end.</summary>
public sealed class ConveyorBeltView : Component
{
    private static readonly ClipSet s_door = new ClipSet(new Clip("closed"), new Clip(SuppliesBoxView.FALL, 0.7f)
    {
        Next = "closed",
        Moves = (door, t) => door.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, 1.3f * MathF.Sin(t * MathF.PI)),
    });

    /// <summary>Position in the city at which boxes begin their ride on the belt.</summary>
    public Vector3 SpawnPosition => Object.ToWorld(new Vector3(0, 0.3f, -0.75f));
    public Animator TrapDoorAnimator { get; private set; } = null!;

    protected override void OnCreated()
    {
        Object.Add(new Model(Papers.Belt));
        Object.Add<Obstacle>();
        var pit = Object.AddChild("Pit", new Vector3(0, 0.02f, 1.2f));
        pit.Add(new Model(Stock.Get("trap pit", s => s.Floor(-0.28, -0.17, 0.56, 0.34, 0, Paint.Hex("2B2740")))));
        var door = Object.AddChild("TrapDoor", new Vector3(0, 0.035f, 1.03f));
        door.Add(new Model(Stock.Get("trap door", s => s.Floor(-0.24, 0.02, 0.48, 0.3, 0, Paint.Dark))));
        TrapDoorAnimator = door.Add<Animator>(animator => animator.Clips = s_door);
    }
}

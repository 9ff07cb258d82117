using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Animations;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>Animations of the village's guests. They also show or hide the things that a guest has in his hands.</summary>
internal static class GuestClips
{
    public static readonly ClipSet All = PeopleClips.All.With(new Dictionary<string, Clip>
    {
        ["walk"] = With("walk", new ShowPatientChildObjects(
            (eMedicalRoom.CONSULTATION, ["Plant"]), (eMedicalRoom.RX, ["Bowl"]), (eMedicalRoom.SURGERY, ["Plant", "Bowl"]))),
        ["carry-walk"] = With("carry-walk", new ShowChildObjects("Box")),
        ["sit"] = With("sit", new DisableChildObjects("Hands")),
    });

    /// <summary>Gives a guest all things that the animations can show. At first they are hidden.</summary>
    public static void Equip(SceneObject guest)
    {
        var hands = guest.AddChild("Hands", new Vector3(0, 0.55f, -0.3f));
        (string, Mesh, float)[] things = [("Plant", Furniture.Plant(), 0.16f), ("Bowl", Garden.Bowl, -0.16f), ("Box", Papers.Box(Paint.Coral), 0)];
        foreach (var (name, mesh, x) in things)
        {
            var thing = hands.AddChild(name, new Vector3(x, 0, 0));
            thing.LocalScale = new Vector3(0.5f);
            thing.Add(new Model(mesh));
            thing.ActiveSelf = false;
        }
    }

    private static Clip With(string name, ClipBehaviour more)
    {
        var clip = PeopleClips.All.Find(name)!;
        return clip with { Behaviours = [.. clip.Behaviours, more] };
    }
}

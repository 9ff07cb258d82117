using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Somebody who helps for good. Until hired, the object with the figures is switched off.</summary>
public sealed class ManagerView(string id, SceneObject visualsContainer) : Component, IManagerView
{
    public string GetId() => id;
    public void ShowUnlocked() => visualsContainer.ActiveSelf = true;
    public void ShowLocked() => visualsContainer.ActiveSelf = false;
}

/// <summary>Where helpers stand: next to what they look after, out of everybody's way.</summary>
public static class Helpers
{
    public static void Add(SceneObject scene)
    {
        Stand(scene, "AUNT_PENNY", (30.8f, 17.4f, 180, 1, ["talk", "idle", "happy"]));
        Stand(scene, "UNCLE_MATTRESS", (29.9f, 19.2f, 170, 4, ["sit", "idle"]));
        Stand(scene, "NO_ADS", (21.9f, 23.5f, 180, 2, ["idle", "talk"]));
        Stand(scene, "TREE_HOUSE", (40.7f, 12.5f, 20, 3, ["hammer", "idle"]), (43.4f, 12.4f, -20, 6, ["idle", "hammer"]));
    }

    private static void Stand(
        SceneObject scene, string id, params (float X, float Z, float Turn, int Look, string[] Habits)[] people)
    {
        var helper = scene.AddChild($"Manager_{id}");
        var visuals = helper.AddChild("Visuals");
        helper.Add(new ManagerView(id, visuals)).ShowLocked();
        foreach (var one in people)
        {
            var figure = visuals.AddChild($"Helper_{one.Look}", new Vector3(one.X, 0.03f, one.Z), one.Turn);
            figure.Add(new Figure(People.Of(Role.Helper, one.Look)) { Offset = one.X });
            figure.Add(new Habit(one.Habits));
        }
    }
}

using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Shows a helper in the city, such as Aunt Penny, once the player has hired her.</summary>
/// <param name="visualsContainer">The object with the helper's figures, which is switched off until then.</param>
public sealed class ManagerView(string id, SceneObject visualsContainer) : Component, IManagerView
{
    public string GetId() => id;
    public void ShowUnlocked() => visualsContainer.ActiveSelf = true;
    public void ShowLocked() => visualsContainer.ActiveSelf = false;
}

/// <summary>
/// Adds the helpers to the city, hidden at first. They stand out of other people's way: in the piggy bank's room, in front of the reception and at
/// the tree house.
/// </summary>
public static class Helpers
{
    public static void Add(SceneObject scene)
    {
        AddHelper(scene, "AUNT_PENNY", (30.8f, 17.4f, 180, 1, ["talk", "idle", "happy"]));
        AddHelper(scene, "UNCLE_MATTRESS", (29.9f, 19.2f, 170, 4, ["sit", "idle"]));
        AddHelper(scene, "NO_ADS", (21.9f, 23.5f, 180, 2, ["idle", "talk"]));
        AddHelper(scene, "TREE_HOUSE", (40.7f, 12.5f, 20, 3, ["hammer", "idle"]), (43.4f, 12.4f, -20, 6, ["idle", "hammer"]));
    }

    private static void AddHelper(
        SceneObject scene, string id, params (float X, float Z, float Turn, int Look, string[] Animations)[] people)
    {
        var helper = scene.AddChild($"Manager_{id}");
        var visuals = helper.AddChild("Visuals");
        helper.Add(new ManagerView(id, visuals)).ShowLocked();
        foreach (var person in people)
        {
            var figure = visuals.AddChild($"Helper_{person.Look}", new Vector3(person.X, 0.03f, person.Z), person.Turn);
            // X serves here as a number that differs for each helper, so that they don't move in step.
            figure.Add(new Figure(People.Of(Role.Helper, person.Look)) { AnimationHeadStart = person.X });
            figure.Add(new Habit(person.Animations));
        }
    }
}

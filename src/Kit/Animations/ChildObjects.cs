using Pax.Engine;

namespace Torvane.Pax.Animations;

/// <summary>Shows the named objects while the clip runs.</summary>
public sealed class ShowChildObjects(params string[] objectNames) : ClipBehaviour
{
    protected override void OnEnter(Animator animator) => NamedChildren.Show(animator, objectNames, true);
    protected override void OnExit(Animator animator) => NamedChildren.Show(animator, objectNames, false);
}

/// <summary>Empties the named objects when the clip begins: what stands directly below them is switched off.</summary>
public sealed class DisableChildObjects(params string[] objectNames) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        foreach (var name in objectNames)
            foreach (var child in NamedChildren.Find(animator, name)?.Children ?? []) child.ActiveSelf = false;
    }
}

/// <summary>The kind of a case, as the saved number names it.</summary>
public enum eMedicalRoom { CONSULTATION, RX, SURGERY }

/// <summary>Shows the objects of the case that somebody has; the animator's value "illness" says which.</summary>
public sealed class ShowPatientChildObjects(params (eMedicalRoom Room, string[] ObjectNames)[] objects) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        var room = animator.GetInt("illness") switch
        {
            2 => eMedicalRoom.SURGERY,
            1 => eMedicalRoom.RX,
            _ => eMedicalRoom.CONSULTATION,
        };
        foreach (var (of, names) in objects)
            if (of == room) NamedChildren.Show(animator, names, true);
    }

    /// <summary>Of all cases, since the value may have changed meanwhile.</summary>
    protected override void OnExit(Animator animator)
    {
        foreach (var (_, names) in objects) NamedChildren.Show(animator, names, false);
    }
}

internal static class NamedChildren
{
    public static SceneObject? Find(Animator animator, string name) =>
        animator.Object.Name == name ? animator.Object : animator.Object.FindBelow(name);

    public static void Show(Animator animator, string[] names, bool isShown)
    {
        foreach (var name in names)
            if (Find(animator, name) is { } thing) thing.ActiveSelf = isShown;
    }
}

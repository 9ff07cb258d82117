using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People;

/// <summary>Stands on a volume where people have no shadow, as under a roof.</summary>
public sealed class ShadowActivator : Component, ITouched
{
    public void OnTouchBegins(Collider other) => SetShadow(other, false);
    public void OnTouchEnds(Collider other) => SetShadow(other, true);

    private static void SetShadow(Collider other, bool isShown)
    {
        if (other.Object.Get<IPeopleView>() is not null) SetShadow(other.Object, isShown);
    }

    /// <summary>Without a list: in a full city somebody is always coming to the bus stop or leaving it.</summary>
    private static void SetShadow(SceneObject thing, bool isShown)
    {
        if (thing.Get<Figure>() is { } figure) figure.CastsShadow = isShown;
        for (var i = 0; i < thing.Children.Count; i++) SetShadow(thing.Children[i], isShown);
    }
}

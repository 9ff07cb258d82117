using Pax.Engine;
using Torvane.People.Secondary;

namespace Torvane.People;

/// <summary>Marks a volume in which people cast no shadow, such as the space under a roof.</summary>
public sealed class ShadowActivator : Component, ITouched
{
    public void OnTouchBegins(Collider other) => SetShadow(other, false);
    public void OnTouchEnds(Collider other) => SetShadow(other, true);

    private static void SetShadow(Collider other, bool isShown)
    {
        if (other.Object.Get<IPeopleView>() is not null) SetShadow(other.Object, isShown);
    }

    /// <summary>
    /// Switches the shadows of an object and of all objects below it on or off. Allocates nothing, since it runs all the time in a full city.
    /// </summary>
    private static void SetShadow(SceneObject thing, bool isShown)
    {
        if (thing.Get<Figure>() is { } figure) figure.CastsShadow = isShown;
        for (var i = 0; i < thing.Children.Count; i++) SetShadow(thing.Children[i], isShown);
    }
}

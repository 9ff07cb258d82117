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
        if (other.Object.Get<IPeopleView>() is null) return;
        foreach (var figure in other.Object.GetAllBelow<Figure>(inactive: true)) figure.CastsShadow = isShown;
    }
}

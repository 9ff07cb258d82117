using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Base of the actions with which a tutorial shows and hides pointing hands.</summary>
public abstract class PointerAction : StateAction
{
    [Inject] protected readonly ScreenPointer _screenPointer = null!;
    [Inject] protected readonly WorldPointer _worldPointer = null!;
}

public sealed class HideScreenPointer : PointerAction
{
    protected override void OnEnter()
    {
        _screenPointer.HideScreenPointer(null);
        Finish();
    }
}

public sealed class HideWorldPointer : PointerAction
{
    protected override void OnEnter() => _worldPointer.HideWorldPointer(Finish);
}

public sealed class ShowScreenPointerOverElement : PointerAction
{
    public string ElementName = "";
    public Vector2 Offset;
    public bool isStatic;

    protected override void OnEnter()
    {
        if (World.Scenes.FindObject(ElementName)?.Area is { } element)
            _screenPointer.ShowPointerOver(element, Offset, isStatic, null);
        else World.Log.Error($"Unable to find object with name {ElementName}");
        Finish();
    }
}

public sealed class ShowWorldPointerOverElement : PointerAction
{
    public SceneObject? SceneElement;
    public Vector3 Offset;

    protected override void OnEnter()
    {
        if (SceneElement.Exists()) _worldPointer.ShowWorldPointer(SceneElement.Position + Offset, onFinished: Finish);
        else Finish();
    }
}

public sealed class ShowWorldPointerOverZone : PointerAction
{
    public string ZoneId = "";
    public Vector3 Offset;

    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    protected override void OnEnter()
    {
        if ((_zonesSystem.Find(ZoneId) as PaxZoneController)?.View is { } view)
            _worldPointer.ShowWorldPointer(view.ZoomPoint.Position + Offset, onFinished: Finish);
        else
        {
            World.Log.Error($"{this}: {nameof(ZoneId)} is {ZoneId}, but must be the id of a zone with a view");
            Finish();
        }
    }
}

using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Game;

/// <summary>Somebody alive on the canvas, as large as the area lets them be.</summary>
public abstract class ElementDisplayerView : Component
{
    protected FigurePicture Picture { get; private set; } = null!;

    public virtual void PlayAnimation(string stateId) => Picture.Animation = stateId;

    protected override void OnCreated() => Picture = Object.Add<FigurePicture>();
}

/// <summary>An animal that the player can turn with a finger.</summary>
public sealed class AnimalDisplayerView : ElementDisplayerView, IDrag
{
    private const float DegreesPerUnit = 0.8f;

    /// <summary>From the front a cat's tail stands between its ears like a third one.</summary>
    private const float FirstTurn = -35;

    private ClipSet? _clips;

    /// <summary>Whoever comes next stands as the first one did.</summary>
    public void SetAnimal(string id) => (Picture.Body, Picture.Turn) = (Game.City.Pets.Of(id), FirstTurn);
    public void SetCameraSize(float size) => Picture.CameraSize = size;

    /// <summary>It moves in its own way.</summary>
    public void SetRuntimeAnimator(ClipSet clips) => _clips = clips;
    public override void PlayAnimation(string stateId) => base.PlayAnimation(_clips?.Find(stateId)?.Pose ?? stateId);
    public void PassTo(string pose) => Picture.PassTo(pose);
    public void RotateAroundY(float degrees) => Picture.Turn += degrees;

    /// <summary>As far in any window, however fine its pixels are.</summary>
    public void OnDrag(PointerEvent e)
    {
        var area = Object.Area!;
        RotateAroundY((area.FromScreen(e.Position) - area.FromScreen(e.Position - e.Delta)).X * DegreesPerUnit);
    }
}

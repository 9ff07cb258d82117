namespace Pax.Engine;

/// <summary>
/// Rules for everything on its object and below. One that catches the pointer but is not interactable holds clicks back:
/// they neither pass through nor reach what is inside.
/// </summary>
public sealed class Group : Component
{
    private float _alpha = 1;

    public float Alpha
    {
        get => _alpha;
        set
        {
            if (_alpha == value) return;
            _alpha = value;
            Object?.Area?.LookChanged();
        }
    }

    public bool IsInteractable { get; set; } = true;
    public bool CatchesPointer { get; set; } = true;

    protected override void OnEnabled() => Object.Area?.LookChanged();
    protected override void OnDisabled() => Object.Area?.LookChanged();
}

namespace Pax.Engine;

/// <summary>
/// Rules for everything on its object and below. One that catches the pointer but is not interactable holds clicks back:
/// they neither pass through nor reach what is inside.
/// </summary>
public sealed class Group : AreaPart
{
    private float _alpha = 1;

    public float Alpha { get => _alpha; set => Set(ref _alpha, value); }
    public bool IsInteractable { get; set; } = true;
    public bool CatchesPointer { get; set; } = true;
}

namespace Pax.Engine;

/// <summary>Stands beside an area, which hears of each change: it looks different then, or has to be laid out anew.</summary>
public abstract class AreaPart : Component
{
    /// <summary>Whether any change of it can move what lies around.</summary>
    private protected virtual bool IsLayout => false;

    protected override void OnEnabled() => TellArea(IsLayout);
    protected override void OnDisabled() => TellArea(IsLayout);

    private protected void Set<T>(ref T field, T value, bool changesLayout = false)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        TellArea(changesLayout || IsLayout);
    }

    private void TellArea(bool changesLayout)
    {
        if (changesLayout) Object?.Area?.LayoutChanged();
        else Object?.Area?.LookChanged();
    }
}

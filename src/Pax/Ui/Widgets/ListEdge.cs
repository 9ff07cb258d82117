using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>A list that goes on below its edge lies in a shadow there: else it looks complete where it ends between two rows.</summary>
public sealed class ListEdge : Component, ILateFrame
{
    /// <summary>How much is hidden once the shadow is whole. At the end of the list it is gone.</summary>
    private const float FullFrom = 20, Darkest = 0.6f;

    /// <summary>Half of the stretching picture: its soft border alone is seen.</summary>
    private const float Border = 40;

    public required ScrollView List { get; init; }
    public required Picture Shadow { get; init; }

    public void OnLateFrame(float seconds) => Shadow.Color = Color.White.Fade(Darkest * Math.Min(1, List.HiddenBelow / FullFrom));

    protected override void OnCreated()
    {
        Shadow.Slice = Border;
        var area = Shadow.Object.Area!;
        area.AnchorMin = Vector2.Zero;
        area.AnchorMax = Vector2.UnitX;
        area.SizeDelta = new Vector2(2 * Border);
    }
}

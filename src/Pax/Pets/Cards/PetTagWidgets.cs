using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>One thing that an animal loves. Nobody can read it before it is known, and it is pale until the animal has shown it.</summary>
public sealed class RescueTagWidget : Component
{
    /// <summary>How pale something is that the animal hasn't shown yet: it can still be read.</summary>
    internal const float Pale = 0.65f;

    [Inject] private readonly PetTagsUIAdapter _tags = null!;

    public Picture Ground { get; set; } = null!;
    public Label TagName { get; set; } = null!;

    /// <summary>A star before the name.</summary>
    public Picture Rare { get; set; } = null!;

    public static RescueTagWidget Make(Layout ui)
    {
        var star = ui.Icon("star", 16);
        var name = ui.Label("TagName", TextStyle.Caption with { Color = Theme.Ink });
        name.Wraps = false;
        var row = ui.Row(star, name.Share()).Gap(2).Pad(6, 3, 6, 3).High(26);
        var ground = row.Object.Dress("card-frame", catchesPointer: false);
        return row.Object.Add<RescueTagWidget>(tag =>
        {
            tag.Ground = ground;
            tag.TagName = name;
            tag.Rare = star;
        });
    }

    /// <param name="unknown">How many are still to be found out, if it is one of them: it stands for all.</param>
    public void SetData(PetTagModel tag, int unknown)
    {
        Object.Name = $"Tag - {tag.Id}";
        TagName.Text = _tags.GetTagText(tag, unknown);
        var isRare = tag is { IsRevealed: true, IsRare: true };
        Rare.Object.ActiveSelf = isRare;
        Ground.Color = isRare ? Rarity.Legend.Ground : Theme.Tile;
        Object.Need<Group>().Alpha = tag.IsActive ? 1 : Pale;
    }
}

/// <summary>All that an animal loves, side by side.</summary>
public sealed class PetTagsWidget : Component
{
    internal const float Gap = 4;

    private Repeated<RescueTagWidget>? _tags;
    private TextAlign _unknownAlign;
    private bool _hasTileForEach;

    /// <param name="width">Of each.</param>
    /// <param name="align">0 at the left, 0.5 in the middle.</param>
    /// <param name="tileForEach">Also for what is still to be found out, which shares one line else.</param>
    public static PetTagsWidget Make(Layout ui, float width = 86, float align = 0, bool tileForEach = false)
    {
        var grid = ui.Grid(width, 26).Gap(Gap);
        grid.Align = new Vector2(align, 1);
        grid.Object.Name = nameof(PetTagsWidget);
        return grid.Object.Add<PetTagsWidget>(tags =>
        {
            tags._unknownAlign = align > 0 ? TextAlign.Center : TextAlign.Left;
            tags._hasTileForEach = tileForEach;
        });
    }

    public void RefreshTags(IReadOnlyList<PetTagModel> tags)
    {
        var unknown = 1;
        var shown = _hasTileForEach ? tags : PetTagsUIAdapter.Gather(tags, out unknown);
        _tags ??= new Repeated<RescueTagWidget>(this, (ui, _) => RescueTagWidget.Make(ui));
        _tags.Show(shown, (widget, tag) =>
        {
            widget.SetData(tag, unknown);
            // Without a tile around them the signs begin where the line does.
            widget.Ground.Enabled = _hasTileForEach || tag.IsRevealed;
            widget.TagName.Align = widget.Ground.Enabled ? TextAlign.Center : _unknownAlign;
        });
    }
}

using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Papers and goods with their numbers, over a shelf that holds them or a room that needs them.</summary>
public sealed class StorageBubbleView : WorldSign, IFrame
{
    private const float SwaySeconds = 1.6f, SwayAngle = 0.06f;

    private readonly List<(SceneObject Entry, Picture Icon, Label Amount)> _entries = [];
    private Arrangement _sheet = null!;

    internal override Area Sheet => _sheet.Object.Area!;

    /// <summary>It sways a little, for somebody waits.</summary>
    public bool AnimatesIdle
    {
        get;
        set
        {
            field = value;
            if (!value) Turn(0);
        }
    }

    public static void Build(SceneObject sign) =>
        Compose<StorageBubbleView>(sign, 120, 44, ui => OnSheet(ui))._sheet = sign.GetBelow<Arrangement>(inactive: true)!;

    /// <summary>Side by side on white paper that points down at its place.</summary>
    public static Component OnSheet(Layout ui, params Component[] parts)
    {
        var sheet = ui.Row(parts).Gap(4).Pad(7, 3, 8, 2).Fit().Size(0, 38).At(Points.Foot, Points.Foot, 0, 6);
        sheet.Object.Dress("sign", catchesPointer: false);
        return Layout.Put(sheet, ui.Picture("sign-tail", 16, 10).At(Points.Foot, Points.Foot, 0, -5));
    }

    public void OnFrame(float seconds)
    {
        if (AnimatesIdle && IsShown) Turn(SwayAngle * MathF.Sin((float)(World.Clock.Time / SwaySeconds % 1) * MathF.Tau));
    }

    public override void Show()
    {
        if (!IsShown) Object.GetAbove<SignCrowd>()?.Rustle(this);
        base.Show();
    }

    public void Show(IReadOnlyDictionary<string, StorageElementData> elements)
    {
        if (elements.Count == 0)
        {
            Hide();
            return;
        }
        var count = 0;
        foreach (var (id, data) in elements)
        {
            if (count == _entries.Count) _entries.Add(AddEntry());
            var (entry, icon, amount) = _entries[count++];
            entry.ActiveSelf = true;
            icon.Image = PaperIcons.Of(id);
            if (icon.Image == "") World.Log.Error($"could not handle documentId = {id}");
            amount.Text = data.showTotal ? $"{data.current}/{data.total}" : $"x{data.current}";
        }
        for (; count < _entries.Count; count++) _entries[count].Entry.ActiveSelf = false;
        Show();
    }

    /// <summary>Over the next room that gets it nobody may be waiting.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        AnimatesIdle = false;
    }

    private void Turn(float angle) => _sheet.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);

    private (SceneObject, Picture, Label) AddEntry()
    {
        var ui = new Layout(_sheet.Object);
        var (icon, amount) = (ui.Icon("", 25), ui.Label("Amount", TextStyle.RowTitle with { Size = 15 }));
        amount.Wraps = false;
        return (ui.Row(icon, amount).Gap(1).Object, icon, amount);
    }
}

/// <summary>The papers and goods of the practice, as they are drawn.</summary>
public static class PaperIcons
{
    public static string Of(string documentId) => documentId switch
    {
        "MEDICINES" => "icon_oro_medicines",
        "BANDAGES" => "icon_oro_bandages",
        "TOOLS" => "icon_oro_tools",
        "FOOD" => "icon_shelter_food_active",
        "TOYS" => "icon_shelter_toys_active",
        "BATH" => "icon_shelter_bath_active",
        _ => "",
    };
}

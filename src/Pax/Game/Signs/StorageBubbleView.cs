using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>
/// Papers and goods with their numbers: what a place needs, or smaller, what it keeps. Over somebody's head it is what he carries, in
/// two rows if there is much of it.
/// </summary>
public sealed class StorageBubbleView : WorldSign, IFrame
{
    private const float SwaySeconds = 1.6f, SwayAngle = 0.06f, StockSize = 0.85f, LongLoadSize = 0.8f;
    private const float LineHeight = 38, TwoLinesHeight = 64, TailHeight = 6;
    private const int LongLoad = 3;

    private Arrangement _sheet = null!;
    private Repeated<StorageElementView> _first = null!, _second = null!;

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

    public static void Build(SceneObject sign)
    {
        var first = default(Arrangement)!;
        var second = default(Arrangement)!;
        var view = Compose<StorageBubbleView>(sign, 120, LineHeight + TailHeight, ui =>
            OnSheet(ui, ui.Column(first = ui.Row().Gap(4), second = ui.Row().Gap(4)).Gap(0)));
        view._sheet = sign.GetBelow<Arrangement>(inactive: true)!;
        view._first = ElementsIn(first);
        view._second = ElementsIn(second);

        static Repeated<StorageElementView> ElementsIn(Arrangement row) => new(row, static (ui, _) => StorageElementView.Make(ui));
    }

    /// <summary>Side by side on white paper that points down at its place.</summary>
    public static Component OnSheet(Layout ui, params Component[] parts)
    {
        var sheet = ui.Row(parts).Gap(4).Pad(7, 3, 8, 2).Fit().Size(0, LineHeight).At(Points.Foot, Points.Foot, 0, TailHeight);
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
        var isStock = elements.Values.First().showTotal;
        var isLoad = Anchor is not null && Room is null;
        Rank = isStock ? SignRank.Stock : isLoad ? SignRank.Passing : SignRank.Waiting;
        var isLong = isLoad && elements.Count >= LongLoad;
        var inFirst = isLong ? (elements.Count + 1) / 2 : elements.Count;
        _first.Show([.. elements.Take(inFirst)], static (view, element) => view.SetData(element.Key, element.Value));
        _second.Show([.. elements.Skip(inFirst)], static (view, element) => view.SetData(element.Key, element.Value));
        _sheet.Size(0, isLong ? TwoLinesHeight : LineHeight);
        _sheet.Object.LocalScale = new Vector3(isStock ? StockSize : isLong ? LongLoadSize : 1);
        Show();
    }

    /// <summary>Signs are used again, and in the next room nobody may be waiting.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        AnimatesIdle = false;
    }

    private void Turn(float angle) => _sheet.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
}

/// <summary>One kind of paper or goods, and how many.</summary>
public sealed class StorageElementView : Component
{
    private Picture _image = null!;
    private Label _amountLabel = null!;

    public static StorageElementView Make(Layout ui)
    {
        var image = ui.Icon("", 25);
        var amount = ui.Label("Amount", TextStyle.RowTitle with { Size = 15 });
        amount.Wraps = false;
        return ui.Row(image, amount).Gap(1).Object.Add<StorageElementView>(made =>
        {
            made._image = image;
            made._amountLabel = amount;
        });
    }

    public void SetData(string documentId, StorageElementData data)
    {
        _image.Image = PaperIcons.Of(documentId);
        if (_image.Image == "") World.Log.Error($"could not handle documentId = {documentId}");
        _amountLabel.Text = data.showTotal ? $"{data.current}/{data.total}" : $"x{data.current}";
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

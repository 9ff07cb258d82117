using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.UI.Utils;

namespace Torvane.UI;

public sealed partial class Layout
{
    /// <summary>How wide a bar's rim is, if the bar is that high; in a lower one it is thinner.</summary>
    private const float Rim = 2.5f, RimHeight = 24;

    /// <summary>A text that the menu writes.</summary>
    public Label Label(string name, TextStyle? style = null, string text = "") => New(name).Add<Label>(label =>
    {
        (style ?? TextStyle.Body).Apply(label);
        label.Text = text;
    });

    /// <summary>A text of the player's language.</summary>
    public Label Text(string key, TextStyle? style = null, string sheet = "")
    {
        var label = Label(key, style);
        label.Object.Add<TextLocalize>(text =>
        {
            text.key = key;
            text.sheet = sheet;
        });
        return label;
    }

    /// <summary>Below the picture of a tile, in at most two lines.</summary>
    public Label TileName() => Label("TileName", TextStyle.Caption with { Color = Theme.Ink, LineHeight = 1.15f }).High(30);

    public Picture Icon(string image, float size = 24) => New("Icon").Add<Picture>(picture =>
    {
        picture.Image = image;
        picture.KeepsProportions = true;
        picture.CatchesPointer = false;
    }).Size(size, size);

    /// <summary>Any picture, as large as asked for.</summary>
    public Picture Picture(string image, float width, float height) => New(image).Add<Picture>(picture =>
    {
        picture.Image = image;
        picture.CatchesPointer = false;
    }).Size(width, height);

    /// <summary>A pattern of paws that drifts slowly. Made as the first part of a ground, it lies under all others.</summary>
    public Picture Paws(Color color)
    {
        var paws = Picture("paws", 0, 0).Fill();
        paws.Color = color;
        paws.Object.Add<BackgroundParallax>(ground =>
        {
            ground.BaseTile = new Vector2(5, 8.89f);
            ground.BaseResolution = new Vector2(540, 960);
            ground.OffsetSpeed = new Vector2(0.06f, 0.06f);
            ground.UseEngineUpdate = true;
        }).Initialize();
        return paws;
    }

    /// <summary>
    /// Paws for a panel, as its first part. Beyond the round corners they lie on manila, their own colour, where nobody sees them.
    /// </summary>
    public Picture PaperPaws() => Paws(Theme.Manila.Fade(0.16f)).Fill(bottom: 4);

    /// <summary>Paws for a folder, as its first part. They end at its outline.</summary>
    public Picture FolderPaws()
    {
        var paws = Paws(Color.White.Fade(0.16f)).Fill(3, 9, 3, 3);
        paws.TileRadius = 25;
        return paws;
    }

    /// <summary>An icon on a ground of its own.</summary>
    public Picture Tile(string icon)
    {
        var tile = Back("Tile", "card-frame").Size(46, 46);
        tile.Color = Theme.Tile;
        return Put(tile, Icon(icon, 36).At(Points.Middle, Points.Middle));
    }

    /// <summary>Someone's face in the frame of his rarity. A large one has room for the word, too.</summary>
    public Picture Portrait(string image, Rarity rarity, float size = 46, string key = "")
    {
        const float rounding = 0.2f, frame = 2.5f;
        var inner = rounding - frame / size;
        var ground = Square("plain", rarity.Ground, inner).Inset(frame);
        var face = Square(image, Color.White, inner).Inset(frame);
        var portrait = Put(Square("plain", rarity.Frame, rounding).Size(size, size), ground, face);
        var parts = portrait.Object.Add<Portrait>(made =>
        {
            made.Frame = portrait;
            made.Ground = ground;
            made.Face = face;
        });
        if (key == "") return portrait;
        const float wordWidth = 66, wordHeight = 18;
        var word = Text(key, TextStyle.Timer with { Size = 12 }).Fill(2, 0, 2);
        var back = Put(Back("Rarity", "card-frame").Size(wordWidth, wordHeight), word).At(Points.Foot, Points.Middle, 0, 4);
        parts.Word = word.Object.Get<TextLocalize>();
        parts.WordBack = back;
        back.Color = rarity.Frame;
        if (size > wordWidth) return Put(portrait, back);
        // As wide as the portrait, also where that gets less room than it wants.
        var area = back.Object.Area!;
        area.AnchorMin = Vector2.Zero;
        area.AnchorMax = Vector2.UnitX;
        area.SizeDelta = new Vector2(0, wordHeight);
        return Put(portrait, back);

        Picture Square(string picture, Color color, float round)
        {
            var square = Icon(picture);
            square.Color = color;
            square.Rounding = round;
            return square;
        }
    }

    /// <param name="height">The rim of a low one is thinner, or nothing would be left to fill.</param>
    public ProgressBar Progress(string name, string color = "green", float height = 22)
    {
        var fill = Fill(color).Inset(Rim * Math.Min(1, height / RimHeight));
        var text = Label("Text", TextStyle.Bar).Fill();
        fill.Fill = 0;
        return Put(Back(name, "progress-track"), fill, text).Object
            .Add<ProgressBar>(progress =>
            {
                progress.Bar = fill;
                progress.Label = text;
            }).High(height);
    }

    /// <summary>Stars that burst out of it each time somebody lets them play.</summary>
    public static void AddSparkles(Component thing) => thing.Object.AddChild("Sparkles").Add<Area>().Object.Add<Particles>(sparks =>
    {
        sparks.Image = "star";
        sparks.Burst = 8;
        sparks.PlaysWhenEnabled = false;
        sparks.LifeSeconds = 0.6f;
        sparks.Size = (8, 14);
    });

    public Slider Slider(string name, Action<float> onChange, string color = "green")
    {
        var fill = Fill(color);
        var handle = Back("Handle", "handle").Size(18, 36).At(Points.Left, Points.Middle);
        var rail = Put(New("Rail").Area!.Fill(8, 0, 8), handle);
        return Put(Back(name, "progress-track"), Touch(13), fill, rail).Object.Add<Slider>(slider =>
        {
            slider.Handle = handle.Object.Area;
            slider.Fill = fill;
            slider.Changed += onChange;
        }).High(22);
    }

    /// <summary>For one line that the player writes himself.</summary>
    public TextField Field(string name, Action<string> onSubmit, TextStyle? style = null)
    {
        var text = Label("Text", style ?? TextStyle.Body).Fill(12, 3, 12);
        text.Wraps = false;
        return Put(Back(name, "field", catchesPointer: true), text).Object.Add<TextField>(field =>
        {
            field.Label = text;
            field.onSubmit = onSubmit;
        }).High(44);
    }

    /// <summary>Made last, it lies over all other parts of its menu.</summary>
    public MiradorInfoWidget Info(string name = "Info")
    {
        var text = Label("Description", TextStyle.Message);
        var bubble = Arrange(name, Flow.Column, text).Pad(16, 14, 16, 12).Fit();
        bubble.Object.Dress("sign", catchesPointer: false).Shade = Skin.Shade;
        bubble.Size(300, 0).At(Points.Middle, Points.Foot);
        return bubble.Object.Add<MiradorInfoWidget>(info => info.Description = text);
    }

    public Switch Switch(string name, bool isOn, Action<bool> onChange)
    {
        var fill = Fill("green");
        var knob = Back("Knob", "handle").Size(30, 30).At(Points.Left, Points.Middle);
        var rail = Put(New("Rail").Area!.Fill(2, 0, 2), knob);
        var track = Put(Back(name, "progress-track"), Touch(7), fill, rail);
        var toggle = track.Object.Add<Switch>(made =>
        {
            made.IsOn = isOn;
            made.Changed += onChange;
        });
        track.Object.Add<SwitchKnob>(look =>
        {
            look.Switch = toggle;
            look.Track = fill;
            look.Knob = knob.Object.Area!;
        });
        return toggle.Size(64, 34);
    }

    /// <summary>What the player has. With an action, more can be bought.</summary>
    public Counter Counter(string name, string icon, Action? onMore = null)
    {
        var pill = Back(name, "counter", catchesPointer: true);
        var image = Icon(icon, 38).At(Points.Left, Points.Left, -6);
        image.CatchesPointer = true;
        var number = Label("Number", TextStyle.Counter).Fill(34, 0, onMore is null ? 10 : 34);
        Put(pill, image, number);
        if (onMore is not null)
        {
            var plus = Put(Icon("button-green", 34), Icon("plus", 18).At(Points.Middle, Points.Middle, 0, 2));
            Put(pill, plus.At(Points.Right, Points.Right), Touch(7));
            Listen(pill.Object.Add<ButtonBase>(), onMore);
        }
        return pill.Object.Add<Counter>(counter =>
        {
            counter.Icon = image;
            counter.Label = number;
        }).High(34);
    }

    /// <summary>Done, or here already; never what is merely chosen.</summary>
    public Picture Tick(float size = 38) => Good("check", size);

    /// <summary>Over a card's corner: something can be bought for it.</summary>
    public Picture UpArrow(Component card, float size)
    {
        var arrow = Good("arrow-up", size);
        arrow.CatchesPointer = true;
        Put(card, arrow.At(Vector2.One, Points.Middle, -7, -7));
        return arrow;
    }

    private Picture Good(string icon, float size) =>
        Put(Picture("badge-good", size, size), Icon(icon, size / 2 + 1).At(Points.Middle, Points.Middle));

    /// <summary>Refused.</summary>
    public Picture Cross(float size = 38) =>
        Put(Picture("badge-bad", size, size), Icon("close", size / 2).At(Points.Middle, Points.Middle));

    public Badge Badge(string text = "")
    {
        var label = Label("Text", TextStyle.Bar).Fill(2, 0, 2, 1);
        label.Outline = 0;
        var badge = Put(Back("Badge", "badge", catchesPointer: true).Size(28, 28), label).Object.Add<Badge>(made => made.Label = label);
        badge.Object.ActiveSelf = false;
        badge.Text = text;
        return badge;
    }

    /// <summary>An invisible field, higher than what is seen, so that a finger finds it.</summary>
    private Picture Touch(float beyond) =>
        New("Touch").Add<Picture>(picture => picture.Color = Color.Clear).Fill(0, -beyond, 0, -beyond);

    /// <summary>A plain picture that stretches.</summary>
    private Picture Back(string name, string image, bool catchesPointer = false) => New(name).Dress(image, catchesPointer);

    private Picture Fill(string color) => Back("Fill", $"progress-{color}").Inset(Rim);
}

using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Entries that show what the canvas can draw, without the game and its layouts.</summary>
[Entries]
public static class CanvasEntries
{
    private static readonly string s_good = $"<color=#{Theme.Good.ToHex()}>", s_bad = $"<color=#{Theme.Bad.ToHex()}>";

    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["menu"] = world => world.Scenes.Load("Menu", BuildMenu),
        ["portraits"] = world => world.Scenes.Load("Portraits", scene => BuildPortraits(scene, world.Pictures.Names)),
        ["bubbles"] = world => world.Scenes.Load("Bubbles", BuildBubbles),
    };

    /// <summary>Adds a canvas with a plain background.</summary>
    internal static void AddPaper(this SceneObject scene, string color = "#DDE2EB")
    {
        scene.Add<Canvas>();
        scene.Add<Picture>(paper => paper.Color = Color.Hex(color));
    }

    /// <summary>Draws the menu of a room, with a fixed place for each element.</summary>
    public static void BuildMenu(SceneObject scene)
    {
        var canvas = scene.AddChild("Canvas").Add<Canvas>().Object;
        canvas.Add<Picture>(picture => picture.Color = Color.Hex("#A3D26E"));
        Counter(canvas, 14, 156, "money", "8,460", plus: true);
        Counter(canvas, 186, 124, "gem", "385", plus: true);
        Counter(canvas, 326, 92, "token", "24", plus: false);

        Image(canvas, 28, 358, 220, 68, "popup-tab", 28);
        Image(canvas, 10, 403, 520, 545, "popup", 34);
        Image(canvas, 45, 365, 36, 36, "meeting");
        Text(canvas, 87, 362, 150, 40, "Consultation", 21, 800, Theme.Ink);

        Image(canvas, 23, 415, 494, 85, "panel", 22);
        Button(canvas, 482, 376, 52, 52, "red", "close", "");
        Text(canvas, 39, 430, 150, 26, "Level 12", 21, 800, Theme.Ink);
        for (var star = 0; star < 5; star++) Image(canvas, 247 + star * 24.5f, 432, 22, 22, star < 2 ? "star" : "star-empty");
        Image(canvas, 39, 461, 318, 22, "progress-track", 12);
        Image(canvas, 41.5f, 463.5f, 313, 17, "progress-gold", 10).Fill = 12 / 15f;
        Text(canvas, 39, 461, 318, 22, "12 / 15", 15, 800, Theme.White, TextAlign.Center).Outline = 2;
        Button(canvas, 370, 426, 135, 61, "green", "", "<size=15>Upgrade</size>\n<sprite name=money> 3,200");

        (string, string, string)[] facts =
        [
            ("income", $"240 <size=13>{s_good}+22", "per case"), ("speed", $"18 s <size=13>{s_good}−1", "a case"),
            ("chair", "2", "chairs"), ("cases", "5", "waiting"),
        ];
        for (var i = 0; i < facts.Length; i++)
        {
            var (icon, number, caption) = facts[i];
            var x = 23 + i * 125.3f;
            Image(canvas, x, 509, 119, 72, "card", 20);
            Image(canvas, x + 45, 516, 28, 28, icon);
            Text(canvas, x, 545, 119, 20, number, 17, 800, Theme.Ink, TextAlign.Center);
            Text(canvas, x, 563, 119, 16, caption, 12, 600, Theme.Neutral, TextAlign.Center);
        }
        Row(canvas, 589, "staff", "Leo Marsh", $"Cases {s_good}<b>12% faster", "blue", "Change");
        Row(canvas, 658, "chair", "Softer armchairs", $"Clients wait {s_good}<b>20% longer", "green", "<sprite name=money> 1,800");
        Row(canvas, 728, "doc-contract", "Contract templates", $"Cases end {s_good}<b>3 s sooner", "green", "<sprite name=money> 2,400");
        Row(canvas, 798, "dog", "Basket for big dogs", $"Opens {s_good}<b>big pets", "off", $"<sprite name=money> {s_bad}12.5K");
        Row(canvas, 868, "lock", "Second desk", "Opens at level 15", "", "");
    }

    /// <summary>Shows all portraits of people and pets in frames, and then the parts from which portraits of families are composed.</summary>
    private static void BuildPortraits(SceneObject scene, IEnumerable<string> names)
    {
        scene.AddPaper();
        scene.Add(new Arrangement { Flow = Flow.Grid, Cell = new Vector2(78), Gap = 8, Padding = new Vector4(14) });
        var people = names.Where(name => name.StartsWith("portrait_") || name.StartsWith("pet_"));
        foreach (var name in people.Concat(names.Where(name => name.StartsWith("family_"))))
        {
            var frame = scene.AddChild(name);
            frame.Add(new Picture { Image = "card-frame", Slice = 20, Color = Color.Hex("#CBE6FB") });
            var face = frame.AddChild("Face");
            face.Add<Area>().Stretch(3);
            face.Add(new Picture { Image = name, Rounding = 0.2f });
        }
    }

    /// <summary>Shows canvases at points of the world: three bubbles that turn to the camera, and a sign that doesn't.</summary>
    private static void BuildBubbles(SceneObject scene)
    {
        var camera = scene.AddChild("Camera").Add<Camera>().Object;
        camera.LocalRotation = Quaternion.CreateFromYawPitchRoll(MathF.PI * 42 / 180, -MathF.PI * 46 / 180, 0);
        camera.Position = camera.Forward * -47;
        string[] icons = ["cases", "clock", "mood-happy"];
        for (var i = 0; i < icons.Length; i++)
        {
            var bubble = Sign(scene, new Vector3(3 * i - 3, 0, i - 3));
            bubble.Add(new Picture { Image = "bubble", KeepsProportions = true });
            Image(bubble, 7, 5, 36, 36, icons[i]);
        }
        var sign = Sign(scene, new Vector3(0, 0, 5));
        sign.Get<Canvas>()!.FacesCamera = false;
        sign.Area!.SizeDelta = new Vector2(200, 60);
        sign.Add(new Picture { Image = "popup", Slice = 34 });
        Text(sign, 0, 0, 200, 60, "Reception", 28, 900, Theme.Ink, TextAlign.Center);
    }

    private static SceneObject Sign(SceneObject scene, Vector3 place)
    {
        var sign = scene.AddChild("Sign");
        sign.Add<Area>().SizeDelta = new Vector2(50, 52);
        sign.Add<Canvas>(canvas => canvas.IsInWorld = true);
        sign.Position = place;
        return sign;
    }

    private static void Counter(SceneObject on, float x, float width, string icon, string number, bool plus)
    {
        Image(on, x + 8, 12, width - 8, 34, "counter", 20);
        Image(on, x - 2, 10, 38, 38, icon);
        Text(on, x + 36, 12, width - 36 - (plus ? 32 : 0), 34, number, 17, 800, Theme.White, TextAlign.Center);
        if (plus) Button(on, x + width - 32, 12, 32, 34, "green", "plus", "");
    }

    private static void Row(SceneObject on, float y, string icon, string title, string effect, string tone, string action)
    {
        Image(on, 23, y, 494, 64, "card", 20);
        Image(on, 33, y + 8, 46, 46, "card-frame", 13).Color = Color.Hex("#E4F3FB");
        Image(on, 38, y + 13, 36, 36, icon);
        Text(on, 89, y + 9, 300, 24, title, 16, 800, Theme.Ink);
        Text(on, 89, y + 31, 300, 20, effect, 14, 600, Theme.Neutral);
        if (tone != "") Button(on, 405, y + 7, 104, 46, tone, "", action);
    }

    private static void Button(SceneObject on, float x, float y, float width, float height, string tone, string icon, string text)
    {
        Image(on, x, y, width, height, $"button-{tone}", width < 40 ? 0 : 21).KeepsProportions = false;
        var size = Math.Min(width, height) * 0.45f;
        if (icon != "") Image(on, x + (width - size) / 2, y + (height - size) / 2 - 2.5f, size, size, icon);
        if (text == "") return;
        var label = Text(on, x, y - 2, width, height, text, 18, 800, Color.White, TextAlign.Center);
        if (tone != "off") label.Shadow = 2;
    }

    private static Picture Image(SceneObject on, float x, float y, float width, float height, string name, float slice = 0) =>
        Place(on, name, x, y, width, height).Add(new Picture { Image = name, Slice = slice, KeepsProportions = true });

    private static Label Text(SceneObject on, float x, float y, float width, float height,
        string text, float size, int weight, Color color, TextAlign align = TextAlign.Left) =>
        Place(on, text, x, y, width, height).Add(new Label { Text = text, Size = size, Weight = weight, Color = color, Align = align });

    /// <summary>Adds an object at this distance from the upper left corner of its parent.</summary>
    private static SceneObject Place(SceneObject on, string name, float x, float y, float width, float height)
    {
        var thing = on.AddChild(name);
        thing.Add(new Area
        {
            AnchorMin = Vector2.UnitY, AnchorMax = Vector2.UnitY, Pivot = Vector2.UnitY,
            AnchoredPosition = new Vector2(x, -y), SizeDelta = new Vector2(width, height),
        });
        return thing;
    }
}

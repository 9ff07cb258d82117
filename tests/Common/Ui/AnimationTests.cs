using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Pax.Tests.Ui;

/// <summary>Plays the animations of <see cref="UIAnimations"/> on a card that stands at (10, 20), is 100 units wide and 50 high.</summary>
public sealed class AnimationTests : SceneTest
{
    private const float Seconds = 0.2f;

    private static readonly Dictionary<string, Func<Group, Sequence>> s_animations = new()
    {
        ["fade in"] = card => card.FadeIn(Seconds),
        ["fade out"] = card => card.FadeOut(Seconds),
        ["bounce in"] = card => card.BouncyScaleIn(1.7f, Seconds),
        ["bounce out"] = card => card.BouncyScaleOut(1.7f, Seconds),
        ["rise"] = card => card.AppearVertical(-200, 5, Seconds),
        ["slide in"] = card => card.AppearHorizontal(-500, 5, Seconds),
        ["sink"] = card => card.DisappearVertical(5, -200, Seconds),
        ["slide out"] = card => card.DisappearHorizontal(5, -500, Seconds),
        ["broaden"] = card => card.ResizeHorizontal(40, 80, Seconds),
        ["grow"] = card => card.ResizeVertical(40, 80, Seconds),
        ["broaden in its row"] = card => card.ResizeHorizontalLayout(40, 80, Seconds),
        ["grow in its column"] = card => card.ResizeVerticalLayout(40, 80, Seconds),
        ["unfold"] = card => card.AppearResizingHorizontal(0, 80, Seconds),
        ["fold"] = card => card.DisappearResizingHorizontal(80, 0, Seconds),
    };

    [Theory]
    [InlineData("fade in", "", "")]
    [InlineData("fade out", "", "alpha 0, gone")]
    [InlineData("bounce in", "scale 0", "")]
    [InlineData("bounce out", "", "scale 0, gone")]
    [InlineData("rise", "alpha 0, at 10 -200", "at 10 5")]
    [InlineData("slide in", "alpha 0, at -500 20", "at 5 20")]
    [InlineData("sink", "at 10 25", "alpha 0, at 10 -180, gone")]
    [InlineData("slide out", "at 15 20", "alpha 0, at -490 20, gone")]
    [InlineData("broaden", "size 40 50", "size 80 50")]
    [InlineData("grow", "size 100 40", "size 100 80")]
    [InlineData("broaden in its row", "wants 40 50", "wants 80 50")]
    [InlineData("grow in its column", "wants 100 40", "wants 100 80")]
    [InlineData("unfold", "alpha 0, size 0 50", "size 80 50")]
    [InlineData("fold", "size 80 50", "alpha 0, size 0 50, gone")]
    public void Each_menu_animation_has_the_expected_effect_at_its_start_and_at_its_end(string animation, string start, string end)
    {
        Scene.Add<Canvas>();
        var card = Scene.AddChild("Card").Add<Group>();
        var area = card.Object.Need<Area>();
        var preferred = card.Object.Need<Preferred>();
        area.AnchoredPosition = new Vector2(10, 20);
        area.SizeDelta = new Vector2(100, 50);
        preferred.Size = new Vector2(100, 50);
        s_animations[animation](card);
        World.Step(1e-6f);
        Assert.Equal(start, Changes());
        World.Play(2 * Seconds);
        Assert.Equal(end, Changes());

        string Changes()
        {
            var at = Vector2.Round(area.AnchoredPosition);
            var size = Vector2.Round(area.SizeDelta);
            var wants = Vector2.Round(preferred.Size);
            return string.Join(", ", new[]
            {
                MathF.Round(card.Alpha) == 1 ? "" : "alpha 0",
                MathF.Round(card.Object.LocalScale.X) == 1 ? "" : "scale 0",
                at == new Vector2(10, 20) ? "" : $"at {at.X} {at.Y}",
                size == new Vector2(100, 50) ? "" : $"size {size.X} {size.Y}",
                wants == new Vector2(100, 50) ? "" : $"wants {wants.X} {wants.Y}",
                card.Object.ActiveSelf ? "" : "gone",
            }.Where(change => change != ""));
        }
    }
}

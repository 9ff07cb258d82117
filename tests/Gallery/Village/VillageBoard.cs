using System.Numerics;
using Pax.Engine;
using Torvane.Oro.Game.Utils;
using Torvane.Pax.Game.UI.Utils;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Shows the time and the money of the village. Throws stars when the village earns money.</summary>
internal sealed class VillageBoard : Component, IFrame
{
    [Inject] private readonly TimeService _clock = null!;
    [Inject] private readonly VillageTill _till = null!;
    private Label _text = null!;
    private AnimationParticles _particles = null!;
    private int _shownTime = -1;

    public static void Build(SceneObject scene)
    {
        var board = scene.AddChild("Board");
        board.Add<Canvas>();
        var ui = new Layout(board);
        var ground = ui.Picture("plain", 0, 0).Size(430, 74).At(new Vector2(0.5f, 1), new Vector2(0.5f, 1), 0, -16);
        ground.Color = Theme.Manila;
        var paws = ui.Icon("paw").Fill();
        paws.Color = Color.White.Fade(0.4f);
        paws.Object.Add<TileableRawImage>(tiles =>
        {
            tiles.BaseTile = new Vector2(24, 14);
            tiles.OffsetSpeed = new Vector2(0.1f, 0);
            tiles.UseEngineUpdate = true;
        }).Initialize();
        var stars = ground.Object.AddChild("Stars").Add<Particles>(made =>
        {
            made.Image = "star";
            made.Burst = 12;
            made.Gravity = 200;
            made.PlaysWhenEnabled = false;
        }).At(Points.Right, Points.Middle, -24);
        var text = ui.Label("Text", TextStyle.Title with { Align = TextAlign.Center }).Fill();
        Layout.Put(ground, paws, stars, text);
        ground.Object.Add<VillageBoard>(made => made._text = text);
    }

    public void OnFrame(float seconds)
    {
        if (_clock.GameTime == _shownTime) return;
        _shownTime = _clock.GameTime;
        var (days, hours, _) = _clock.ConvertFromRealDurationToSeparateUnits(_till.Time);
        _text.Text = $"{_clock.ToReadableGameTime(_shownTime)} · {_till.Shells} shells · open for {days} d {hours} h";
    }

    protected override void OnCreated()
    {
        _particles = Object.Add<AnimationParticles>();
        _till.Earned += () => _particles.PlayParticles("Stars");
    }
}

using Pax.Engine;
using Torvane.Core.Audio;

namespace Torvane.Pax.Game;

/// <summary>A sign that pops up with a sound. While it comes or goes it heeds nobody.</summary>
public class BubbleView : WorldSign
{
    [Inject] private readonly ISoundService _sounds = null!;

    /// <summary>One of them each time, by chance.</summary>
    public string[] AudioClips { get; set; } = [];

    public override void Show()
    {
        if (IsShown) return;
        base.Show();
        PlayAudioClip();
    }

    public override void Hide()
    {
        if (!IsChanging) base.Hide();
    }

    protected void PlayAudioClip()
    {
        if (AudioClips.Length > 0) _sounds.PlaySound(World.Random.Pick(AudioClips));
    }
}

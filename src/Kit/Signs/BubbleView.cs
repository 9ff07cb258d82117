using Pax.Engine;
using Torvane.Core.Audio;

namespace Torvane.Pax.Game;

/// <summary>A sign in the city that appears with a sound. While it appears or disappears, calls to show or hide it are ignored.</summary>
public class BubbleView : WorldSign
{
    [Inject] private readonly ISoundService _sounds = null!;

    /// <summary>Names of sounds. One of them, chosen at random, is played when the sign appears.</summary>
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

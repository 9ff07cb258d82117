using Pax.Engine;

namespace Torvane.Core.Audio;

/// <summary>
/// Plays a sound when an animation clip begins, if the camera shows the object. The object needs a <see cref="SoundSource"/>. If several
/// objects play the clip, the sound is heard at most once every <c>secondsBetween</c> seconds.
/// </summary>
public sealed class AnimationSounds(string soundName, double secondsBetween = 0) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        var thing = animator.Object;
        var isVisible = animator.World.MainCamera?.Shows(thing.Position) == true;
        if (!isVisible || thing.GetBelow<SoundSource>() is not { } source) return;
        if (!animator.World.Sound.TryTakeTurnToPlay(soundName, secondsBetween)) return;
        source.Clip = animator.World.Sound.Find(soundName);
        source.Loops = false;
        source.Play();
    }
}

/// <summary>Gives the <see cref="SoundSource"/> of the same object a random pitch, so that copies of an object sound different.</summary>
public sealed class AudioSourceRandomPitch(float minPitch, float maxPitch) : Component
{
    protected override void OnCreated() => Object.Get<SoundSource>()?.Pitch = World.Random.Float(minPitch, maxPitch);
}

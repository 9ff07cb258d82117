using Pax.Engine;

namespace Torvane.Core.Audio;

/// <summary>
/// A clip that sounds when it begins, from the source at its object: only where it is seen, and of all its copies one in so many
/// seconds.
/// </summary>
public sealed class AnimationSounds(string soundName, double secondsBetween = 0) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        var thing = animator.Object;
        var eye = animator.World.MainCamera;
        if (eye?.Shows(thing.Position) != true || thing.GetBelow<SoundSource>() is not { } source) return;
        if (!animator.World.Sound.TryTakeTurn(soundName, secondsBetween)) return;
        source.Clip = animator.World.Sound.Find(soundName);
        source.Loops = false;
        source.Play();
    }
}

/// <summary>Gives the source beside it a pitch of its own, so that copies of one object don't all sound alike.</summary>
public sealed class AudioSourceRandomPitch(float minPitch, float maxPitch) : Component
{
    protected override void OnCreated() => Object.Get<SoundSource>()?.Pitch = World.Random.Float(minPitch, maxPitch);
}

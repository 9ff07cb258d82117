using Pax.Engine;

namespace Torvane.Oro.Game.Utils;

/// <summary>
/// Clips start and end particles through it, by the name or path of an object below. What isn't there is left alone.
/// </summary>
public sealed class AnimationParticles : Component
{
    public void PlayParticles(string name)
    {
        EnableParticles(name);
        Find(name)?.Play();
    }

    /// <summary>Without starting them, unless they start by themselves.</summary>
    public void EnableParticles(string name) => Find(name)?.Object.ActiveSelf = true;
    public void StopParticles(string name) => Find(name)?.Stop();
    public void DisableParticles(string name) => Find(name)?.Object.ActiveSelf = false;

    private Particles? Find(string name) => Object.FindChild(name)?.Get<Particles>();
}

using Pax.Engine;

namespace Torvane.Oro.Game.Utils;

/// <summary>Lets animation clips start and stop the particles of a child, which is given by its name or path. A missing child is ignored.</summary>
public sealed class AnimationParticles : Component
{
    public void PlayParticles(string name)
    {
        EnableParticles(name);
        Find(name)?.Play();
    }

    /// <summary>Activates the child. Its particles don't start, unless they play automatically.</summary>
    public void EnableParticles(string name) => Find(name)?.Object.ActiveSelf = true;
    public void StopParticles(string name) => Find(name)?.Stop();
    public void DisableParticles(string name) => Find(name)?.Object.ActiveSelf = false;

    private Particles? Find(string name) => Object.FindChild(name)?.Get<Particles>();
}

namespace Torvane.Core.Audio;

/// <summary>Short effects, by the name of their clip.</summary>
public interface ISoundService
{
    bool IsMuted { get; set; }
    float Volume { get; set; }
    void PlaySound(string soundName);
}

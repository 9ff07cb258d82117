using Pax.Engine;

namespace Torvane.Core.Audio;

/// <summary>How loud a kind of sound is: on or off as the player chose, and within that as the game asks.</summary>
internal sealed class SavedVolume(Preferences preferences, string key, Loudness loudness)
{
    private float _value;

    public bool IsMuted
    {
        get => Saved <= 0;
        set
        {
            preferences.Set(key, value ? 0f : 1f);
            Value = value ? 0 : 1;
        }
    }

    /// <summary>0 as long as it is muted, whatever is asked for.</summary>
    public float Value
    {
        get => _value;
        set
        {
            _value = IsMuted ? 0 : value;
            Apply();
        }
    }

    /// <summary>Mutes without touching the volume: that may change meanwhile, and counts again afterwards.</summary>
    public bool IsSilenced
    {
        get;
        set
        {
            field = value;
            Apply();
        }
    }

    public float Saved => preferences.GetFloat(key, 1);

    private void Apply() => loudness.Decibels = Attenuation(IsSilenced ? 0 : _value);

    /// <summary>The natural logarithm makes low volumes lower than the usual one would.</summary>
    private static float Attenuation(float volume) => 20 * MathF.Log(Math.Clamp(volume, 0, 1) * 0.999f + 0.001f);
}

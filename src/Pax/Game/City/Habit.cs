using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Somebody who stays where he is and does one thing after the other.</summary>
public sealed class Habit(params string[] animations) : Component, IFrame
{
    private const float Seconds = 4;

    private int _next;
    private float _left;

    public void OnFrame(float seconds)
    {
        _left -= seconds;
        if (_left <= 0) Do(animations[_next++ % animations.Length], Seconds);
    }

    /// <summary>Now, and for so long; then it goes on as always.</summary>
    public void Do(string animation, float seconds)
    {
        Object.Get<Figure>()!.Animation = animation;
        _left = seconds;
    }
}

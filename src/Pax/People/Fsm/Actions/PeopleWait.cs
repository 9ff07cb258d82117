using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Waits that many seconds, or a little more.</summary>
public sealed class PeopleWait(float least, float most) : StateAction
{
    private float _secondsLeft;

    protected override void OnEnter() => _secondsLeft = World.Random.Float(least, most);

    protected override void OnTick(float seconds)
    {
        _secondsLeft -= seconds;
        if (_secondsLeft <= 0) Finish();
    }
}

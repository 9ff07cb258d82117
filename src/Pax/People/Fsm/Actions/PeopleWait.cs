using Pax.Engine;

namespace Torvane.Pax.People;

public sealed class PeopleWait(float minSeconds, float maxSeconds) : StateAction
{
    private float _secondsLeft;

    protected override void OnEnter() => _secondsLeft = World.Random.Float(minSeconds, maxSeconds);

    protected override void OnTick(float seconds)
    {
        _secondsLeft -= seconds;
        if (_secondsLeft <= 0) Finish();
    }
}

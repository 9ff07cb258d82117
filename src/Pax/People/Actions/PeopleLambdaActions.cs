using Pax.Engine;

namespace Torvane.People.Fsm;

/// <summary>Does something at once, and something else when the state is left, however that comes.</summary>
public sealed class PeopleDo(Action<PeopleController> act, Action? atExit = null) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        act(Person);
        Finish();
    }

    protected override void OnExit() => atExit?.Invoke();
}

/// <summary>Goes on with one event or with the other.</summary>
public sealed class PeopleAsk(Func<PeopleController, bool> question, string yes, string no) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal() => Machine.SendEvent(question(Person) ? yes : no);
}

/// <summary>Waits that many seconds, or a little more.</summary>
public sealed class PeoplePause(float least, float most) : StateAction
{
    private float _secondsLeft;

    protected override void OnEnter() => _secondsLeft = World.Random.Float(least, most);

    protected override void OnTick(float seconds)
    {
        _secondsLeft -= seconds;
        if (_secondsLeft <= 0) Finish();
    }
}

/// <summary>This machine is over, and the one above goes on with the event.</summary>
public sealed class PeopleHandBack(string eventToSend) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        Machine.Disable();
        Person.SendEvent(eventToSend);
    }
}

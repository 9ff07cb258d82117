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

namespace Torvane.People.Fsm;

/// <summary>Calls one method when the state is entered, and another one when it is left.</summary>
public sealed class PeopleDo(Action<PeopleController> act, Action? atExit = null) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        act(Person);
        Finish();
    }

    protected override void OnExit() => atExit?.Invoke();
}

/// <summary>Asks a question about the person when the state is entered, and sends one of two events for the answer.</summary>
public sealed class PeopleAsk(Func<PeopleController, bool> question, string yes, string no) : PeopleFsmBaseAction
{
    protected override void OnEnterInternal() => Machine.SendEvent(question(Person) ? yes : no);
}

using Pax.Engine;
using Torvane.FSM;
using Torvane.People.Fsm;

namespace Pax.Gallery;

internal sealed class BeginErrand : StateAction
{
    protected override void OnEnter() => ((AsyncLoadedFsm)Machine).EnableSubFsm("Errand");
}

internal sealed class EndErrand : PeopleFsmBaseAction
{
    protected override void OnEnterInternal()
    {
        Machine.Disable();
        Person.SendEvent("RETURN_TO_PARENT");
    }
}

internal sealed class StayOrGo : StateAction
{
    public GraphEvent? stay, go;

    protected override void OnEnter() => SendEvent(World.Random.Unit() < 0.8f ? stay : go);
}

internal sealed class TakeSpot(Spots spots) : StateAction
{
    public required Variable<Spot?> place;

    protected override void OnEnter()
    {
        place.Value = spots.Take(World.Random);
        Finish();
    }
}

internal sealed class WalkToSpot : PeopleFsmBaseAction
{
    public required Variable<Spot?> place;

    protected override void OnEnterInternal()
    {
        if (place.Value is { } spot) Person.Navigation?.MoveTo(spot.Position, spot.Rotation);
    }
}

internal sealed class StandAtSpot : PeopleFsmBaseAction
{
    public required Variable<Spot?> place;
    private float _secondsLeft;

    protected override void OnEnterInternal()
    {
        if (place.Value is not { } spot) return;
        Person.Navigation?.Teleport(spot.Position, spot.Rotation);
        Person.Animation?.PlayAnimation(spot.Animation);
        _secondsLeft = World.Random.Float(4, 12);
    }

    protected override void OnTick(float seconds)
    {
        _secondsLeft -= seconds;
        if (_secondsLeft <= 0) Finish();
    }
}

internal sealed class LeaveSpot(Spots spots) : StateAction
{
    public required Variable<Spot?> place;

    protected override void OnEnter()
    {
        if (place.Value is { } spot) spots.Free(spot);
        Finish();
    }
}

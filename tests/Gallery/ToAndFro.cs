using System.Numerics;
using Pax.Engine;
using Torvane.People.Fsm;

namespace Pax.Gallery;

/// <summary>State graph of a person who walks from one random point to the next, on a square of 100 by 100 metres.</summary>
internal sealed class ToAndFro : PeopleGraph
{
    public ToAndFro()
    {
        var point = Variable("point", Vector3.Zero);
        State("Choose", new ChoosePoint { point = point }).Then("Walk");
        State("Walk", new PeopleMoveToPoint { worldPoint = point }).On("NAVIGATION_COMPLETED", "Choose").On("NAVIGATION_ERROR", "Choose");
    }

    public static Vector3 FindPoint(World world) => new(world.Random.Float(0, 100), 0, world.Random.Float(0, 100));

    private sealed class ChoosePoint : StateAction
    {
        public required Variable<Vector3> point;

        protected override void OnEnter()
        {
            point.Value = FindPoint(World);
            Finish();
        }
    }
}

using System.Numerics;
using Pax.Engine;

namespace Pax.Tests.Game;

public sealed class QueueTests : SceneTest, IZoneQueueEventsListener, IZoneQueueConditionsController
{
    private const string Refused = "Unable to enqueue new element in queue. ";
    private readonly List<string> _told = [];
    private readonly QueueView _view;

    public QueueTests()
    {
        var line = Scene.AddChild("Queue");
        for (var place = 0; place < 4; place++) line.AddChild("").Position = new Vector3(place, 0, 0);
        _view = line.Add<QueueView>();
    }

    public bool ShouldDequeue { get; set; } = true;

    void IZoneQueueEventsListener.OnEnter(IQueueElement person) => _told.Add($"{person} in");
    void IZoneQueueEventsListener.OnDequeue(IQueueElement person) => _told.Add($"{person} out");
    void IZoneQueueEventsListener.OnForceExit(IQueueElement person) => _told.Add($"{person} away");
    void IZoneQueueEventsListener.OnOpen() => _told.Add("open");
    void IZoneQueueEventsListener.OnClose() => _told.Add("closed");

    private sealed class Client(string name, List<string> told, float? patience = null) : IQueueElement
    {
        public Action WhenTooLate { get; set; } = () => { };
        public bool HasCustomTimeOut => patience is not null;
        public float GetCustomTimeOut() => patience ?? 0;
        public void OnAssignQueuePosition(Vector3 worldPosition) => told.Add($"{name} at {worldPosition.X}");
        public void OnFinishQueue() => told.Add($"{name} served");
        public void OnCloseQueue() => told.Add($"{name} sent home");

        public void OnQueueWaitTimeOut()
        {
            told.Add($"{name} too late");
            WhenTooLate();
        }

        public override string ToString() => name;
    }

    private QueueController Open(QueueModel model)
    {
        var queue = new QueueController(model, _view, World.Log);
        queue.Initialize();
        queue.Open();
        return queue;
    }

    private string Told() => _told.TakeAll();

    [Fact]
    public void A_queue_serves_people_in_their_order_and_refuses_more_than_its_capacity()
    {
        var queue = Open(new QueueModel(2));
        Client ann = new("Ann", _told), bob = new("Bob", _told), cid = new("Cid", _told);
        Assert.True(queue.Enqueue(ann));
        Assert.False(queue.Enqueue(ann));
        Assert.True(queue.Enqueue(bob));
        Assert.False(queue.Enqueue(cid));
        Assert.Same(ann, queue.Dequeue());
        Assert.True(queue.Enqueue(cid));
        queue.AdvanceQueue();
        Assert.Equal("Ann at 0, Bob at 1, Ann served, Cid at 1, Bob at 0, Cid at 1", Told());

        queue.Close();
        Assert.Equal("Cid sent home, Bob sent home", Told());
        Assert.False(queue.Enqueue(ann));
        Assert.Null(queue.Dequeue());
        queue.Open();
        Assert.Null(queue.Dequeue());
        Assert.Equal(
            [
                Refused + "Element is already inside that queue.", Refused + "Queue is full.",
                Refused + "Queue is closed, it must be openned first.",
                "Unable to dequeue new element in queue. Queue is closed, it must be openned first.",
                "No queue element to dequeue. Queue is empty.",
            ],
            Errors);
    }

    private sealed class Failing : IQueueElement
    {
        public bool HasCustomTimeOut => false;
        public float GetCustomTimeOut() => 0;
        public void OnAssignQueuePosition(Vector3 worldPosition) => throw new InvalidOperationException("in the way");
        public void OnFinishQueue() { }
        public void OnCloseQueue() => throw new InvalidOperationException("stays");
        public void OnQueueWaitTimeOut() => throw new InvalidOperationException("has no watch");
    }

    [Fact]
    public void People_in_a_queue_still_move_up_and_are_served_when_one_of_them_throws_an_exception()
    {
        var queue = Open(new QueueModel(5, timeOutDuration: 5));
        queue.Enqueue(new Client("Ann", _told));
        queue.Enqueue(new Failing());
        queue.Enqueue(new Client("Bob", _told));
        queue.Tick(6);
        queue.Dequeue();
        queue.AdvanceQueue();
        queue.Close();
        Assert.Equal("Ann at 0, Bob at 2, Ann too late, Bob too late, Ann served, Bob at 1, Bob sent home", Told());
        Assert.Equal((0, 4), (queue.QueueCount, Errors.Count));
    }

    [Fact]
    public void An_element_that_waits_too_long_in_a_queue_is_notified_once_and_again_if_it_joins_the_queue_again()
    {
        var queue = Open(new QueueModel(5, timeOutDuration: 5));
        Client ann = new("Ann", _told), bob = new("Bob", _told, patience: 8);
        queue.Enqueue(ann);
        queue.Enqueue(bob);
        Told();

        queue.Tick(4.9f);
        Assert.Equal("", Told());
        queue.Tick(0.2f);
        queue.Tick(2);
        Assert.Equal("Ann too late", Told());
        Assert.Equal(7.1f, queue.GetTimeWaitingInQueue(ann), 0.001f);

        queue.Remove(ann);
        Assert.Equal(QueueController.NO_TIME, queue.GetTimeWaitingInQueue(ann));
        queue.Enqueue(ann);
        Told();
        queue.Tick(5.1f);
        Assert.Equal("Bob too late, Ann too late", Told());
    }

    [Fact]
    public void A_client_who_has_waited_too_long_can_remove_others_from_the_queue()
    {
        var queue = Open(new QueueModel(5, timeOutDuration: 5));
        Client ann = new("Ann", _told), bob = new("Bob", _told), cid = new("Cid", _told);
        foreach (var client in new[] { ann, bob, cid }) queue.Enqueue(client);
        Told();
        ann.WhenTooLate = () =>
        {
            queue.Remove(ann);
            queue.Remove(bob);
        };
        queue.Tick(6);
        Assert.Equal("Ann too late, Cid too late", Told());
        Assert.Same(cid, queue.FindFirstQueueElement());
    }

    [Fact]
    public void People_for_whom_a_queue_has_no_place_left_stand_at_its_last_place()
    {
        _view.Initialize();
        Assert.Equal(["01", "02", "03", "Entry"], _view.Object.Children.Select(point => point.Name));
        Assert.Equal([0, 0, 2, 2], new[] { -1, 0, 2, 4 }.Select(index => (int)_view.GetQueueWorldPosition(index).X));
        Assert.Equal((3, 3f), (_view.Capacity, _view.GetEntryWorldPoint().X));
    }

    [Fact]
    public void A_room_is_notified_when_a_person_joins_or_leaves_its_queue_and_decides_when_the_next_one_enters()
    {
        var queue = new ZoneQueueSubController(this, World.Log);
        queue.AddZoneQueueListener(this);
        Client ann = new("Ann", _told, patience: 60), bob = new("Bob", _told), cid = new("Cid", _told);
        queue.BindView(null, shouldStartOpen: true, hasTimeOut: true);
        Assert.False(queue.TryToEnqueue(ann));

        queue.BindView(_view, shouldStartOpen: true, hasTimeOut: true);
        Assert.Equal("", Told());
        foreach (var client in new[] { ann, bob, cid }) Assert.True(queue.TryToEnqueue(client));
        Assert.False(queue.TryToEnqueue(new Client("Dan", _told)));
        Assert.Equal("Ann at 0, Ann in, Bob at 1, Bob in, Cid at 2, Cid in", Told());

        queue.Tick(0.1f);
        queue.ForceExit(bob);
        Assert.Equal("Bob too late, Cid too late, Ann at 0, Cid at 1, Bob away", Told());

        ShouldDequeue = false;
        Assert.False(queue.TryToDequeue());
        ShouldDequeue = true;
        Assert.True(queue.TryToDequeue());
        Assert.Equal("Ann served, Ann out, Cid at 0", Told());

        queue.Close();
        Assert.False(queue.TryToDequeue());
        queue.Open();
        Assert.Equal("Cid sent home, closed, open", Told());
        Assert.Empty(Errors);
    }
}

using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;

namespace Pax.Tests.People;

/// <summary>Tests for what clients, lawyers and staff have in common.</summary>
public sealed class EverybodyTests : IDisposable
{
    private readonly Practice _practice = new();

    public void Dispose() => _practice.Dispose();

    private PaxPeopleController Add(string kind)
    {
        var person = _practice.Get<PaxPeopleSystem>().CreateController(kind)!;
        person.SpawnInWorld();
        return person;
    }

    private void Remove(PaxPeopleController person)
    {
        _practice.Get<PaxPeopleSystem>().Remove(person);
        _practice.World.Step(0.02f);
    }

    [Fact]
    public void A_coroutine_that_is_stopped_during_a_walk_gets_no_notification_when_the_person_arrives()
    {
        var person = Add("CLIENT");
        person.Fsm!.Disable();
        var reception = _practice.Get<IZonesSystem>().All<ReceptionController>()[0];
        reception.PlaceAtEntry(person);
        var line = reception.GetZoneQueueSubController()!.queueController!;
        var walk = new PersonGoToPoint(person, line.GetEntryPosition());
        var routine = _practice.World.Routines.Start(walk.Execute(), this);
        _practice.World.Play(0.1);
        routine.Stop();
        _practice.World.Play(30, frame: 0.1f);
        Assert.Equal(0, Vector3.Distance(line.GetEntryPosition(), person.BaseView!.Position), 0.1f);
        Assert.False(walk.HasArrived);
    }

    [Fact]
    public void All_requests_that_a_person_has_sent_to_others_end_when_that_person_is_removed()
    {
        var asking = Add("LAWYER");
        var asked = Add("CLIENT");
        var service = _practice.Get<PeopleRequestsService>();
        var ids = new List<int>();
        for (var i = 0; i < 2; i++)
            Assert.True(service.TrySend(id =>
            {
                ids.Add(id);
                return new PeopleAnimationRequest(id, asking.model.id, asked.model.id, "talk", oneShot: true);
            }));
        Assert.All(ids, id => Assert.True(service.IsRequestActive(id)));

        Remove(asking);
        Assert.All(ids, id => Assert.False(service.IsRequestActive(id)));
        Assert.Null(asked.Requests.TargetRequest);
    }

    [Fact]
    public void The_view_of_a_removed_person_stops_walking_and_loses_the_name_that_a_guide_gave_it()
    {
        var first = Add("LAWYER");
        var body = first.View!;
        var name = first.View!.Name;
        body.Object.Name = PaxPeopleQueueTimeOutService.Pepito;
        _practice.Get<IZonesSystem>().All<ReceptionController>()[0].PlaceAtEntry(first);
        first.Navigation!.MoveTo(_practice.World.Scenes.FindObject("BusStop")!.Position);
        _practice.World.Play(0.3);
        Assert.True(first.View!.IsMoving);
        first.DespawnFromWorld();
        var left = body.Position;
        _practice.World.Play(1);
        Assert.Equal((left, name), (body.Position, body.Name));
        Remove(first);

        Assert.Equal(1, _practice.Get<PeopleLooks>().SelectPrefabSuffix(ePaxPeopleType.TABBIT));
        Assert.Contains("TABBIT has no looks", _practice.Problems);
    }

    [Fact]
    public void The_first_client_of_a_new_game_is_a_man_since_a_guide_calls_him_Pepito()
    {
        _practice.Get<StatisticsSystem>().SetInt("CLIENT_LAST_VISUAL", 0);
        var looks = _practice.Get<PeopleLooks>();
        Assert.Equal(ePaxPeopleGender.MALE, looks.GenderOf(ePaxPeopleType.CLIENT, $"{looks.SelectPrefabSuffix(ePaxPeopleType.CLIENT)}"));
    }

    [Fact]
    public void A_person_under_the_roof_of_the_bus_stop_casts_no_shadow()
    {
        var person = Add("CLIENT");
        person.Fsm!.Disable();
        var figure = person.View!.Object.GetBelow<Figure>()!;
        foreach (var (away, hasShadow) in ((float, bool)[])[(5, true), (0, false), (5, true)])
        {
            person.Navigation!.Teleport(
                _practice.World.Scenes.FindObject("BusStop")!.Position + Vector3.UnitX * away, Quaternion.Identity);
            _practice.World.Step(0.02f);
            Assert.Equal(hasShadow, figure.CastsShadow);
        }
    }

    [Fact]
    public void A_full_practice_that_restarts_several_times_leaves_no_components_behind()
    {
        var counts = new List<int>();
        for (var round = 0; round < 4; round++)
        {
            while (_practice.Clients.Count < 60) _practice.Get<ClientsSystem>().CreateClient();
            _practice.World.Play(5, frame: 0.1f);
            _practice.World.SleepFor(61);
            _practice.Game.Until(() => !_practice.Game.IsPlaying).UntilPlaying();
            counts.Add(_practice.World.Scenes.FindAll<Component>(includeInactive: true).Count);
        }
        Assert.Empty(_practice.Problems);
        Assert.Single(counts.Distinct());
    }

    [Fact]
    public void A_person_who_gets_the_view_of_a_removed_person_walks_at_the_normal_speed()
    {
        var clients = _practice.Get<ClientsSystem>();
        var client = clients.CreateClient()!;
        var body = client.View!;
        var usual = client.View!.Speed;
        client.UpdateSpeed(1.5f);
        Assert.Equal(usual * 1.5f, body.Speed);
        clients.RemoveClient(client);
        _practice.World.Step(0.02f);
        client.UpdateSpeed(2);
        Assert.Single(_practice.Problems);
        while (!body.Object.IsActive) clients.CreateClient();
        Assert.Equal(usual, body.Speed);
    }
}

using System.Numerics;
using Pax.Engine;
using Torvane.People.Primary;
using Torvane.Walk;

namespace Pax.Gallery;

/// <summary>Runs the systems of the village in each frame, and lets guests come. The key Up upgrades all huts at once.</summary>
internal sealed class Village : Component, IFrame
{
    private const int MostGuests = 9;
    private const float SecondsBetweenGuests = 1.5f;

    [Inject] private readonly IPeopleSystem _people = null!;
    [Inject] private readonly UnitWalkSystem _walk = null!;
    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly ITimedJobsSystem _jobs = null!;
    [Inject] private readonly TimeService _clock = null!;
    [Inject] private readonly ZonesCreationDefaultService _creation = null!;
    [Inject] private readonly ZonesHierarchyDefaultService _hierarchy = null!;
    private float _untilNextGuest;

    public static Vector3 Gate { get; } = new(0, 0, 5.4f);

    public void OnFrame(float seconds)
    {
        _untilNextGuest -= seconds;
        if (_untilNextGuest <= 0 && _people.Find(static _ => true).Count < MostGuests) Invite();
        if (World.Input.WasPressed(Key.Up)) _zones.Find(static zone => zone.Build.CanLevelUp).ForEach(static zone => zone.LevelUpInstantly());
        _clock.Tick(seconds);
        _jobs.Tick(seconds);
        _zones.Tick(seconds);
        _walk.ProcessEvents();
        _walk.StartJob(seconds);
        _people.Tick(seconds);
    }

    protected override void OnFirstFrame()
    {
        _creation.Create();
        _hierarchy.ResolveHierarchy();
        _people.Initialize();
        _clock.SetGameTime(1600);
    }

    private void Invite()
    {
        _untilNextGuest = SecondsBetweenGuests;
        var guest = _people.Spawn(_people.GenerateUniqueId(), "GUEST")!;
        guest.SpawnInWorld();
        guest.BaseView!.Position = Gate;
        guest.BaseView.Animator!.Set("illness", World.Random.Int(0, 3));
    }
}

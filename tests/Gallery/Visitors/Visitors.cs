using System.Numerics;
using Pax.Engine;
using Torvane.People.Primary;
using Torvane.Walk;

namespace Pax.Gallery;

/// <summary>
/// Keeps the street full. Space stops everybody and lets them go on, up and down change their speed, right puts somebody
/// elsewhere, left takes somebody away.
/// </summary>
internal sealed class Visitors : Component, IFrame
{
    [Inject] private readonly IPeopleSystem _people = null!;
    [Inject] private readonly UnitWalkSystem _walk = null!;
    private readonly List<PeopleController> _here = [];

    public Vector3 Entrance { get; set; }
    public int Most { get; set; }

    public void OnFrame(float seconds)
    {
        _here.RemoveAll(person => person.BaseView is null);
        while (_here.Count < Most) Invite();
        Disturb();
        _walk.ProcessEvents();
        _walk.StartJob(seconds);
        _people.Tick(seconds);
    }

    /// <summary>The first ones are spread over the street, later ones come by bus.</summary>
    protected override void OnFirstFrame()
    {
        while (_here.Count < Most) Invite();
        foreach (var person in _here) person.BaseView!.Position = Spots.Anywhere(World.Random);
    }

    private void Invite()
    {
        var person = _people.Spawn(_people.GenerateUniqueId(), "CLIENT")!;
        person.SpawnInWorld();
        person.BaseView!.Position = Entrance;
        _here.Add(person);
    }

    private void Disturb()
    {
        var speed = World.Input.WasPressed(Key.Up) ? 1.5f : World.Input.WasPressed(Key.Down) ? 1 / 1.5f : 1;
        foreach (var person in _here)
        {
            if (person.BaseView is not { Walk: { } walk } view) continue;
            if (speed != 1) walk.ApplyNewSpeed(view.Speed * speed);
            if (!World.Input.WasPressed(Key.Space)) continue;
            if (walk.IsPaused) walk.Resume(); else walk.Pause();
        }
        if (World.Input.WasPressed(Key.Right))
            World.Random.Pick(_here).Navigation?.Teleport(Spots.Anywhere(World.Random), Quaternion.Identity);
        if (World.Input.WasPressed(Key.Left)) _people.Despawn(World.Random.Pick(_here).model.id);
    }
}

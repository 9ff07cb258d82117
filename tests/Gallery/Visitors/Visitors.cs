using System.Numerics;
using Pax.Engine;
using Torvane.People.Primary;
using Torvane.Walk;

namespace Pax.Gallery;

/// <summary>
/// Keeps the number of visitors constant. The key Space pauses and resumes their walks, Up and Down change their speed, Right moves a random visitor
/// to another point, and Left removes one.
/// </summary>
internal sealed class Visitors : Component, IFrame
{
    [Inject] private readonly IPeopleSystem _people = null!;
    [Inject] private readonly UnitWalkSystem _walk = null!;
    private readonly List<PeopleController> _visitors = [];

    public Vector3 Entrance { get; set; }
    /// <summary>Number of visitors to keep.</summary>
    public int Most { get; set; }

    public void OnFrame(float seconds)
    {
        _visitors.RemoveAll(person => person.BaseView is null);
        while (_visitors.Count < Most) AddVisitor();
        ApplyKeys();
        _walk.ProcessEvents();
        _walk.StartJob(seconds);
        _people.Tick(seconds);
    }

    /// <summary>Spreads the first visitors over the city. Later ones start at the <see cref="Entrance"/>.</summary>
    protected override void OnFirstFrame()
    {
        while (_visitors.Count < Most) AddVisitor();
        foreach (var person in _visitors) person.BaseView!.Position = Spots.FindPoint(World.Random);
    }

    private void AddVisitor()
    {
        var person = _people.Spawn(_people.GenerateUniqueId(), "CLIENT")!;
        person.SpawnInWorld();
        person.BaseView!.Position = Entrance;
        _visitors.Add(person);
    }

    private void ApplyKeys()
    {
        const float faster = 1.5f;
        var speedFactor = 1f;
        if (World.Input.WasPressed(Key.Up)) speedFactor = faster;
        else if (World.Input.WasPressed(Key.Down)) speedFactor = 1 / faster;
        foreach (var person in _visitors)
        {
            if (person.BaseView is not { Walk: { } walk } view) continue;
            if (speedFactor != 1) walk.ApplyNewSpeed(view.Speed * speedFactor);
            if (!World.Input.WasPressed(Key.Space)) continue;
            if (walk.IsPaused) walk.Resume();
            else walk.Pause();
        }
        if (World.Input.WasPressed(Key.Right))
            World.Random.Pick(_visitors).Navigation?.Teleport(Spots.FindPoint(World.Random), Quaternion.Identity);
        if (World.Input.WasPressed(Key.Left)) _people.Despawn(World.Random.Pick(_visitors).model.id);
    }
}

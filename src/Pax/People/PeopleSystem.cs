using Pax.Engine;
using Torvane.People.Primary;
using Torvane.People.Secondary;

namespace Torvane.People;

public sealed class PeopleSystem(
    World world, IPeopleModelFactory modelFactory, IPeopleControllerFactory controllerFactory,
    IPeopleViewsPoolService viewsPoolService) : IPeopleSystem
{
    private readonly Dictionary<int, PeopleController> _peopleById = [];
    private readonly LiveList<PeopleController> _everybody = new();

    /// <summary>Indexes in <see cref="_everybody"/> that removed people have left free, the latest on top. New people are inserted there.</summary>
    private readonly Stack<int> _freedIndexes = new();

    public int LastGeneratedId { get; set; }

    public void Initialize() => viewsPoolService.Initialize();

    public void Dispose()
    {
        foreach (var person in _everybody) Despawn(person.model.id);
        viewsPoolService.Dispose();
    }

    /// <summary>
    /// Ticks everybody who exists when the tick begins, except people who are removed before their turn. If one of them throws an exception, that is
    /// logged, and the others are still ticked.
    /// </summary>
    public void Tick(float deltaTime) => _everybody.Each(world.Log, (People: this, Seconds: deltaTime), TickPerson, "Ticking a person");

    private static void TickPerson(PeopleController person, (PeopleSystem People, float Seconds) tick)
    {
        var isStillHere = tick.People.Find(person.model.id) == person;
        if (isStillHere) person.Tick(tick.Seconds);
    }

    public int GenerateUniqueId() => LastGeneratedId + 1;

    public PeopleController? Spawn(int id, string templateId)
    {
        if ((Find(id) ?? CreateWithoutView(id, templateId)) is not { } person) return null;
        try
        {
            person.Initialize();
            return person;
        }
        catch (Exception exception)
        {
            world.Log.Error(exception, $"Initializing person {id}");
            Despawn(id);
            return null;
        }
    }

    private PeopleController? CreateWithoutView(int id, string templateId)
    {
        if (modelFactory.CreateModel(id, templateId) is not { } model) return null;
        if (controllerFactory.CreateController(model) is not { } person)
        {
            world.Log.Error($"Failed to create controller for people of type {templateId}");
            return null;
        }
        _peopleById.Add(id, person);

        // Keeps the order that IPeopleSystem describes for lists and ticks.
        _everybody.Insert(_freedIndexes.TryPop(out var index) ? index : _everybody.Count, person);
        LastGeneratedId = id;
        return person;
    }

    public void Despawn(int id)
    {
        if (!_peopleById.TryGetValue(id, out var person)) return;
        try { person.Dispose(); }
        catch (Exception exception) { world.Log.Error(exception, $"Disposing person {id}"); }
        if (!_peopleById.Remove(id)) return; // Dispose() has despawned the same person already.
        _freedIndexes.Push(_everybody.IndexOf(person));
        _everybody.Remove(person);
    }

    public PeopleController? Find(int id) => _peopleById.GetValueOrDefault(id);

    public List<PeopleController> Find(Predicate<PeopleController> filter) =>
        [.. _everybody.Where(person => filter(person))];

    public PeopleController? FindFirst(Predicate<PeopleController> filter) =>
        _everybody.FirstOrDefault(person => filter(person));
}

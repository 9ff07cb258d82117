using Pax.Engine;
using Torvane.People.Primary;
using Torvane.People.Secondary;

namespace Torvane.People;

public sealed class PeopleSystem(
    World world, IPeopleModelFactory modelFactory, IPeopleControllerFactory controllerFactory,
    IPeopleViewsPoolService viewsPoolService) : IPeopleSystem
{
    private readonly Dictionary<int, PeopleController> _peopleInScene = [];
    private readonly List<PeopleController> _ticked = [];

    public int LastGeneratedId { get; set; }

    public void Initialize() => viewsPoolService.Initialize();

    public void Dispose()
    {
        viewsPoolService.Dispose();
        foreach (var id in _peopleInScene.Keys.ToList()) Despawn(id);
    }

    /// <summary>Whoever comes during a tick lives from the next one; whoever goes lives no more.</summary>
    public void Tick(float deltaTime)
    {
        _ticked.Clear();
        _ticked.AddRange(_peopleInScene.Values);
        foreach (var person in _ticked)
            if (Find(person.model.id) == person) person.Tick(deltaTime);
    }

    public int GenerateUniqueId() => LastGeneratedId + 1;

    public PeopleController? Spawn(int id, string templateId)
    {
        if (!_peopleInScene.TryGetValue(id, out var person))
        {
            if (modelFactory.CreateModel(id, templateId) is not { } model) return null;
            person = controllerFactory.CreateController(model);
            if (person is null)
            {
                world.Log.Error($"Failed to create controller for people of type {templateId}");
                return null;
            }
            _peopleInScene.Add(id, person);
            LastGeneratedId = id;
        }
        person.Initialize();
        return person;
    }

    public void Despawn(int id)
    {
        if (!_peopleInScene.TryGetValue(id, out var person)) return;
        person.Dispose();
        _peopleInScene.Remove(id);
    }

    public PeopleController? Find(int id) => _peopleInScene.GetValueOrDefault(id);

    public List<PeopleController> Find(Predicate<PeopleController> filter) =>
        [.. _peopleInScene.Values.Where(person => filter(person))];

    public PeopleController? FindFirst(Predicate<PeopleController> filter) =>
        _peopleInScene.Values.FirstOrDefault(person => filter(person));
}

namespace Torvane.People.Primary;

/// <summary>Everybody in the city, by id, in the order in which they came; but a newcomer takes the place left last.</summary>
public interface IPeopleSystem : IDisposable
{
    void Initialize();
    void Tick(float deltaTime);

    /// <summary>The id for the next person; it is taken only by <see cref="Spawn"/>.</summary>
    int GenerateUniqueId();

    /// <summary>Makes a person; it comes into the world by its own <see cref="PeopleController.SpawnInWorld"/>.</summary>
    PeopleController? Spawn(int id, string templateId);
    void Despawn(int id);
    PeopleController? Find(int id);
    List<PeopleController> Find(Predicate<PeopleController> filter);
    PeopleController? FindFirst(Predicate<PeopleController> filter);
}

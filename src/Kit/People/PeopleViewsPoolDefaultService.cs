using Pax.Engine;
using Torvane.People.Secondary;
using Torvane.Pools;

namespace Torvane.People;

/// <summary>Provides all people with the same view, regardless of their type.</summary>
/// <param name="viewTemplate">Name of the template of all people.</param>
/// <param name="container">The parent object of all people.</param>
public sealed class PeopleViewsPoolDefaultService(string viewTemplate, SceneObject container) : IPeopleViewsPoolService
{
    private const int InitialSize = 10;

    private readonly InternalPool<PeopleDefaultView> _pool = new(viewTemplate, container, InitialSize);

    public void Initialize() { }
    public void Dispose() => _pool.Dispose();
    public IPeopleView? Spawn(string peopleType) => _pool.Spawn();

    public void Despawn(IPeopleView view)
    {
        if (view is PeopleDefaultView known) _pool.Despawn(known);
    }
}

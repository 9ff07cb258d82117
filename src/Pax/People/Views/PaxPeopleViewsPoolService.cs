using Pax.Engine;
using Torvane.FSM;
using Torvane.People.Secondary;
using Torvane.Pools;

namespace Torvane.Pax.People;

/// <summary>How one kind of person thinks: its graphs by name, of which "Main" is the first to run.</summary>
public sealed record PeopleMind(ePaxPeopleType Type, int InitialAmount, Func<Graph> Main)
{
    /// <summary>The machines below the main one.</summary>
    public (string Name, Func<Graph> Graph)[] Parts { get; init; } = [];
    public ClipSet Clips { get; init; } = PeopleClips.All;
    public float Speed { get; init; } = 2;
}

/// <summary>A pool of views for each kind of person that there is in the game.</summary>
public sealed class PaxPeopleViewsPoolService(SceneObject scene, IEnumerable<PeopleMind> minds) : IPeopleViewsPoolService
{
    private const string Folder = "PeopleViews";

    private readonly Dictionary<ePaxPeopleType, InternalPool<PaxPeopleView>> _pools = [];

    public void Initialize()
    {
        var container = scene.FindChild(Folder) ?? scene.AddChild(Folder);
        foreach (var mind in minds.Where(mind => !_pools.ContainsKey(mind.Type)))
        {
            Register(scene.World.Templates, mind);
            _pools.Add(mind.Type, new InternalPool<PaxPeopleView>(
                $"{Folder}/{mind.Type}", container.AddChild($"{mind.Type}_Pool"), mind.InitialAmount));
        }
    }

    public void Dispose()
    {
        foreach (var pool in _pools.Values) pool.Dispose();
        _pools.Clear();
    }

    public IPeopleView? Spawn(string peopleType) =>
        Enum.TryParse<ePaxPeopleType>(peopleType, out var type) ? _pools.GetValueOrDefault(type)?.Spawn() : null;

    public void Despawn(IPeopleView view)
    {
        if (view is not PaxPeopleView known) return;
        _pools.GetValueOrDefault(known.PeopleType)?.Despawn(known);
    }

    private static void Register(Templates templates, PeopleMind mind)
    {
        foreach (var (name, graph) in mind.Parts)
            templates.Add($"{Folder}/{mind.Type}/{name}", part => part.Add(new PeopleFsm { Graph = graph() }));
        templates.Add($"{Folder}/{mind.Type}", view =>
        {
            view.Add(new PeopleFsm { Graph = mind.Main(), folderPath = $"{Folder}/{mind.Type}" });
            view.Add<Animator>(animator => animator.Clips = mind.Clips);
            view.Add(new PaxPeopleView { PeopleType = mind.Type, MovementSpeed = mind.Speed });
        });
    }
}

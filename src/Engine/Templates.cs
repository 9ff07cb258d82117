namespace Pax.Engine;

/// <summary>Objects that are made again and again, each registered under a path with the code that builds one.</summary>
public sealed class Templates(World world)
{
    private readonly Dictionary<string, (string Name, Action<SceneObject> Build)> _templates = [];

    public IReadOnlyCollection<string> Paths => _templates.Keys;

    /// <summary>Copies are named like the last word of the path.</summary>
    public void Add(string path, Action<SceneObject> build) => _templates[path] = (path[(path.LastIndexOf('/') + 1)..], build);

    public bool Has(string path) => _templates.ContainsKey(path);

    /// <summary>
    /// A new copy at its parent's place; none, and a logged error, when there is no such template or it can't be built. It is built
    /// switched off, so that nothing in it lives before it is whole.
    /// </summary>
    public SceneObject? Make(string path, SceneObject parent)
    {
        if (!_templates.TryGetValue(path, out var template))
        {
            world.Log.Error($"There is no template {path}");
            return null;
        }
        var copy = parent.AddChild(template.Name);
        copy.ActiveSelf = false;
        try { template.Build(copy); }
        catch (Exception exception)
        {
            world.Log.Error(exception, $"The template {path}");
            copy.Destroy();
            return null;
        }
        copy.ActiveSelf = true;
        return copy;
    }
}

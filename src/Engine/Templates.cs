namespace Pax.Engine;

/// <summary>Builds copies of scene objects. Each template has a path and a method that builds one copy.</summary>
public sealed class Templates(World world)
{
    private readonly Dictionary<string, (string Name, Action<SceneObject> Build)> _templates = [];

    public IReadOnlyCollection<string> Paths => _templates.Keys;

    /// <summary>Registers a template, in place of an earlier one with the same path. Its copies are named after the last part of the path.</summary>
    public void Add(string path, Action<SceneObject> build) => _templates[path] = (path[(path.LastIndexOf('/') + 1)..], build);

    public bool Has(string path) => _templates.ContainsKey(path);

    /// <summary>Adds a new copy below the parent. Returns null and logs an error if the template doesn't exist or its method throws.</summary>
    public SceneObject? Make(string path, SceneObject parent)
    {
        if (!_templates.TryGetValue(path, out var template))
        {
            world.Log.Error($"There is no template {path}");
            return null;
        }
        var copy = parent.AddChild(template.Name);

        // Inactive while it is built, so that its components start only when the copy is complete.
        copy.ActiveSelf = false;
        try { template.Build(copy); }
        catch (Exception exception)
        {
            world.Log.Error(exception, $"Building a copy of the template {path}");
            copy.Destroy();
            return null;
        }
        copy.ActiveSelf = true;
        return copy;
    }
}

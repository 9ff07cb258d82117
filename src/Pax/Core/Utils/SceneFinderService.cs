using Pax.Engine;

namespace Torvane.SceneFinder;

/// <summary>Finds what stands in a scene by the tag of its object. What is missing is named, and whoever asked must cope.</summary>
public sealed class SceneFinderService(World world, Services services)
{
    public T? FindImplementationWithTag<T>(string tag, bool inject = false) where T : class
    {
        if (world.Scenes.FindTagged(tag) is not { } thing)
        {
            world.Log.Error($"FATAL: Unable to find gameobject with tag {tag}");
            return null;
        }
        if (thing.Get<T>() is not { } found)
        {
            world.Log.Error($"FATAL: Unable to find gameobject with tag {tag} with type {typeof(T).FullName}");
            return null;
        }
        if (inject) services.Fill(found);
        return found;
    }
}

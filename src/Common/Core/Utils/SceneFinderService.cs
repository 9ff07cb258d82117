using Pax.Engine;

namespace Torvane.SceneFinder;

/// <summary>Finds components in the open scenes by the tag of their object.</summary>
public sealed class SceneFinderService(World world, Services services)
{
    /// <summary>The component of this type on the object with this tag. If one of them is missing, logs an error and returns null.</summary>
    /// <param name="inject">Whether to fill the component's [Inject] members first.</param>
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

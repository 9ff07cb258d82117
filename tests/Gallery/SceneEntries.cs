using Pax.Engine;

namespace Pax.Gallery;

[Entries]
public static class SceneEntries
{
    public static readonly Dictionary<string, Action<World>> All = new()
    {
        ["sky"] = _ => { },
    };
}

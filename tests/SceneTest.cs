using Pax.Engine;

namespace Pax.Tests;

/// <summary>Base class of tests that need a world with an empty scene, without the game.</summary>
public abstract class SceneTest : IDisposable
{
    protected SceneTest()
    {
        World.Log.Line += (level, text) => { if (level == LogLevel.Error) Errors.Add(text); };
        World.Scenes.Add("Test", _ => { });
        Scene = World.Scenes.Load("Test")!;
    }

    protected World World { get; } = new();
    protected SceneObject Scene { get; }

    /// <summary>All errors that were logged so far.</summary>
    protected List<string> Errors { get; } = [];

    public virtual void Dispose() => World.Dispose();
}

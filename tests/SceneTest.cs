using Pax.Engine;

namespace Pax.Tests;

/// <summary>A world with an empty scene to put things into.</summary>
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

    /// <summary>Whatever was logged as one.</summary>
    protected List<string> Errors { get; } = [];

    public virtual void Dispose() => World.Dispose();
}

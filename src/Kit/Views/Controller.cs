using System.Numerics;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Shows models in views. Releasing null always succeeds, so callers needn't check for it.</summary>
public interface IController
{
    /// <summary>Shows a model in a view. Returns null only if the view's template is missing.</summary>
    View? Show(IModel? model);
    bool FreeView(IModel? model);
    bool FreeView(View? view);
}

public abstract class Controller : IController, IDisposable
{
    public abstract View? Show(IModel? model);
    public abstract bool FreeView(IModel? model);
    public abstract bool FreeView(View? view);
    public abstract void Dispose();

    /// <summary>Shows a model in a view that becomes a child of <paramref name="parent"/>, without offset, rotation or scale.</summary>
    public View? Show(IModel? model, SceneObject parent)
    {
        if (Show(model) is not { } view) return null;
        view.Object.SetParent(parent);
        view.Object.LocalPosition = Vector3.Zero;
        view.Object.Rotation = Quaternion.Identity;
        view.Object.LocalScale = Vector3.One;
        return view;
    }
}

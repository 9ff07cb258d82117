using System.Numerics;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Has views for models. Nothing is always free, so nobody has to look before he frees it.</summary>
public interface IController
{
    /// <summary>None only when its template is missing.</summary>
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

    /// <summary>Fits exactly where it is put.</summary>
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

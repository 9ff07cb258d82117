using Pax.Engine;

namespace Torvane.Core;

/// <summary>Displays a model, such as a building. It can show other models later.</summary>
public abstract class View : Component
{
    /// <summary>The model that is shown; null after <see cref="Clean"/>.</summary>
    public abstract IModel? BaseModel { get; }

    /// <summary>Shows a model. Null, or a model of a type that the view can't show, gives an empty view.</summary>
    public abstract void UpdateView(IModel? model);
    public abstract void Clean();
}

public abstract class View<T> : View where T : class, IModel
{
    public T? Model { get; private set; }
    public sealed override IModel? BaseModel => Model;

    public sealed override void UpdateView(IModel? model)
    {
        Object.ActiveSelf = true;
        Model = model as T;
        Show(Model);
    }

    public override void Clean() => Model = null;

    protected abstract void Show(T? model);
}

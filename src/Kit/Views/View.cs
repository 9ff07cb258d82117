using Pax.Engine;

namespace Torvane.Core;

/// <summary>Shows one thing of the data model at a time.</summary>
public abstract class View : Component
{
    /// <summary>What it shows; none once it was freed.</summary>
    public abstract IModel? BaseModel { get; }

    /// <summary>Anything that it can't show is as nothing.</summary>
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

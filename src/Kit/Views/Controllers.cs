using Pax.Engine;
using Torvane.Pools;

namespace Torvane.Core;

/// <summary>A controller with a single view, which is created when it is first needed.</summary>
/// <param name="initialView">An existing view to use. If it is null, a view is created from the template.</param>
public sealed class MonoController(string viewPrefab, SceneObject viewParent, View? initialView = null) : Controller
{
    public View? View { get; private set; } = initialView;

    public override View? Show(IModel? model)
    {
        if (!View.Exists()) View = viewParent.World.Templates.Make(viewPrefab, viewParent)?.Get<View>();
        View?.UpdateView(model);
        return View;
    }

    public override bool FreeView(IModel? model)
    {
        if (!View.Exists() || View.BaseModel != model) return false;
        return FreeView(View);
    }

    public override bool FreeView(View? view)
    {
        view?.Clean();
        view?.Object.ActiveSelf = false;
        return true;
    }

    public override void Dispose() => View?.Object.Destroy();
}

/// <summary>A controller that takes as many views of one kind from a pool as it needs.</summary>
public sealed class PooledController(Pool<View> pool) : Controller
{
    public override View? Show(IModel? model)
    {
        var view = pool.Provide();
        view?.UpdateView(model);
        return view;
    }

    public override bool FreeView(IModel? model)
    {
        if (model is null) return true;
        return Find(shown => shown == model) is { } view && FreeView(view);
    }

    public override bool FreeView(View? view)
    {
        if (view is null) return true;
        if (!pool.Free(view)) return false;
        view.Clean();
        return true;
    }

    public void FreeAll()
    {
        foreach (var view in pool.Used.ToList()) FreeView(view);
    }

    public View? Find(Predicate<IModel> fits) =>
        pool.Used.FirstOrDefault(view => view.BaseModel is { } model && fits(model));

    public override void Dispose() => pool.Dispose();
}

/// <summary>A <see cref="PooledController"/> for each of several kinds of views. Methods without a type search all of them.</summary>
public sealed class PooledByTypeController(World world, params (string Type, PooledController Pool)[] pools) : IDisposable
{
    public View? Show(string type, IModel? model) => FindPool(type)?.Show(model);

    public bool FreeView(string type, IModel? model) => FindPool(type)?.FreeView(model) == true;
    public bool FreeView(string type, View? view) => FindPool(type)?.FreeView(view) == true;
    public bool FreeView(View? view) => Array.Exists(pools, node => node.Pool.FreeView(view));
    public bool FreeView(IModel? model) => Array.Exists(pools, node => node.Pool.FreeView(model));

    public void FreeAll()
    {
        foreach (var (_, pool) in pools) pool.FreeAll();
    }

    public PooledController? FindPool(string type)
    {
        var pool = Array.Find(pools, node => node.Type == type).Pool;
        if (pool is null) world.Log.Warning($"Controller {nameof(PooledByTypeController)} does not support the type {type}");
        return pool;
    }

    public void Dispose()
    {
        foreach (var (_, pool) in pools) pool.Dispose();
    }
}

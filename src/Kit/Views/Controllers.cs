using Pax.Engine;
using Torvane.Pools;

namespace Torvane.Core;

/// <summary>One view, which shows one model after the other.</summary>
public sealed class MonoController(string viewPrefab, SceneObject viewParent, View? initialView = null) : Controller
{
    public View? View { get; private set; } = initialView;

    public override View? Show(IModel? model)
    {
        if (!View.Exists()) View = viewParent.World.Templates.Make(viewPrefab, viewParent)?.Get<View>();
        View?.UpdateView(model);
        return View;
    }

    public override bool FreeView(IModel? model) => View.Exists() && View.BaseModel == model && FreeView(View);

    public override bool FreeView(View? view)
    {
        view?.Clean();
        view?.Object.ActiveSelf = false;
        return true;
    }

    public override void Dispose() => View?.Object.Destroy();
}

/// <summary>As many views of one kind as are needed.</summary>
public sealed class PooledController(Pool<View> pool) : Controller
{
    public override View? Show(IModel? model)
    {
        var view = pool.Provide();
        view?.UpdateView(model);
        return view;
    }

    public override bool FreeView(IModel? model) => model is null || Find(shown => shown == model) is { } view && FreeView(view);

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

    /// <summary>The first that is in use and shows such a model.</summary>
    public View? Find(Predicate<IModel> fits) =>
        pool.Used.FirstOrDefault(view => view.BaseModel is { } model && fits(model));

    public override void Dispose() => pool.Dispose();
}

/// <summary>Views of several kinds, each with a name.</summary>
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

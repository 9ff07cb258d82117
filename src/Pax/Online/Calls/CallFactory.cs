using Pax.Engine;

namespace Torvane.Online;

/// <summary>Makes server calls and fills them from the scope that it belongs to.</summary>
public sealed class CallFactory(Services services, IEnumerable<CallFactoryOverwrite> overwrites)
{
    public T Create<T>() where T : CallBase, new()
    {
        var call = (T?)overwrites.LastOrDefault(own => own.Original == typeof(T))?.Create() ?? new T();
        services.Fill(call);
        return call;
    }
}

/// <summary>A call of a game's own, which is made wherever another is asked for.</summary>
public sealed record CallFactoryOverwrite(Type Original, Func<CallBase> Create);

using Pax.Engine;

namespace Torvane.Online;

/// <summary>Creates server calls, and injects the services that they need.</summary>
public sealed class CallFactory(Services services, IEnumerable<CallFactoryOverwrite> overwrites)
{
    public T Create<T>() where T : CallBase, new()
    {
        var call = (T?)overwrites.LastOrDefault(own => own.Original == typeof(T))?.Create() ?? new T();
        services.Fill(call);
        return call;
    }
}

/// <summary>Makes <see cref="CallFactory"/> create another call in place of the original one. Games register it to extend a call.</summary>
public sealed record CallFactoryOverwrite(Type Original, Func<CallBase> Create);

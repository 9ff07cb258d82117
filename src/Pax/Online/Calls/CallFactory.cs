using Pax.Engine;

namespace Torvane.Online;

/// <summary>Makes server calls and fills them from the scope that it belongs to.</summary>
public sealed class CallFactory(Services services)
{
    public T Create<T>() where T : CallBase, new()
    {
        var call = new T();
        services.Fill(call);
        return call;
    }
}

using Autofac;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Commerce.ClosedStore;

// Until there is a store, it is closed: nothing has a price, and every purchase fails at once.

public sealed class NativeInApp { public string price = ""; }

public sealed class CallInApp() : CallBase("Buy/InApp");

public sealed class CallInGame() : CallBase("Buy/InGame");

public interface INativeInAppSystem
{
    Dictionary<string, NativeInApp> nativeInApps { get; }
    bool areNativeInAppsLoaded { get; }
    bool HasPurchased(string sku);
}

public sealed class InAppSystem : INativeInAppSystem
{
    public Dictionary<string, NativeInApp> nativeInApps { get; } = [];
    public bool areNativeInAppsLoaded => false;
    public bool HasPurchased(string sku) => false;
    public void Purchase(InAppStaticModel inApp, string context, Action<CallInApp> onEnds) => onEnds(new CallInApp { result = -2 });
}

public sealed class InGameSystem
{
    public void Purchase(InGameStaticModel inGame, string context, Action<CallInGame> onEnds) => onEnds(new CallInGame { result = -2 });
}

public sealed class ClosedStoreModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<InAppSystem>().AsSelf().As<INativeInAppSystem>().SingleInstance();
        builder.RegisterType<InGameSystem>().SingleInstance();
    }
}

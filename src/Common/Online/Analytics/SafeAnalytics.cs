using Pax.Engine;

namespace Torvane.Online;

/// <summary>Wraps the game's analytics. If sending an event throws, the exception is logged, and the game goes on.</summary>
public sealed class SafeAnalytics(IAnalyticsProvider service, World world) : IAnalyticsProvider
{
    public void Initialize() => service.Initialize();
    public void SetUserId(string id) => service.SetUserId(id);
    public void SetCurrencyCode(string code) => service.SetCurrencyCode(code);
    public void Resume() => service.Resume();

    public bool SendEvent(IEvent data)
    {
        try { return service.SendEvent(data); }
        catch (Exception exception)
        {
            world.Log.ErrorOnce(exception, "Can't send an event to analytics");
            return false;
        }
    }
}

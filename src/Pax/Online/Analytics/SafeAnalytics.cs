using Pax.Engine;

namespace Torvane.Online;

/// <summary>Stands before every service: if that fails, the game goes on as if nothing had been sent.</summary>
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
            world.Log.ErrorOnce(exception, "Analytics");
            return false;
        }
    }
}

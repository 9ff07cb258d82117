namespace Torvane.Online;

/// <summary>No service hears of anything: for whoever looks at the game's data without a game.</summary>
public sealed class SilentAnalytics : IAnalyticsProvider
{
    public void Initialize() { }
    public void SetUserId(string id) { }
    public void SetCurrencyCode(string code) { }
    public void Resume() { }
    public bool SendEvent(IEvent data) => true;
}

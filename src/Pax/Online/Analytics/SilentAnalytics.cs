namespace Torvane.Online;

/// <summary>Analytics that ignore all events. Used where the game's tables are read without a running game.</summary>
public sealed class SilentAnalytics : IAnalyticsProvider
{
    public void Initialize() { }
    public void SetUserId(string id) { }
    public void SetCurrencyCode(string code) { }
    public void Resume() { }
    public bool SendEvent(IEvent data) => true;
}

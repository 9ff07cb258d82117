namespace Torvane.Online;

/// <summary>Analytics that ignore all events. Used by the checks of the game's tables, and by the example game.</summary>
public sealed class SilentAnalytics : IAnalyticsProvider
{
    public void Initialize() { }
    public void SetUserId(string id) { }
    public void SetCurrencyCode(string code) { }
    public void Resume() { }
    public bool SendEvent(IEvent data) => true;
}

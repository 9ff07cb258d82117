namespace Torvane.Online;

/// <summary>No service hears of anything, as long as the game names none.</summary>
public sealed class SilentAnalytics : IAnalyticsProvider
{
    public void Initialize() { }
    public void SetUserId(string id) { }
    public void SetCurrencyCode(string code) { }
    public void Resume() { }
    public bool SendEvent(IEvent data) => true;
}

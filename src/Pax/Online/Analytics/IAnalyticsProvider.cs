namespace Torvane.Online;

public interface IAnalyticsProvider
{
    void Initialize();
    void SetUserId(string id);
    void SetCurrencyCode(string code);
    void Resume();

    /// <summary>True when the event was accepted.</summary>
    bool SendEvent(IEvent data);
}

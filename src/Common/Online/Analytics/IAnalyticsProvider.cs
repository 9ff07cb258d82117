namespace Torvane.Online;

public interface IAnalyticsProvider
{
    void Initialize();
    void SetUserId(string id);
    void SetCurrencyCode(string code);
    void Resume();

    /// <summary>Sends an event to analytics. Returns false if this type of event is refused, or if sending fails.</summary>
    bool SendEvent(IEvent data);
}

using Torvane.Online;

namespace Pax.Tests.Online;

/// <summary>An analytics service that only keeps what it was sent.</summary>
public sealed class SentEvents : List<IEvent>, IAnalyticsProvider
{
    /// <summary>It fails at whatever it is sent.</summary>
    public bool IsBroken { get; set; }

    public void Initialize() { }
    public void SetUserId(string id) { }
    public void SetCurrencyCode(string code) { }
    public void Resume() { }

    public bool SendEvent(IEvent data)
    {
        if (IsBroken) throw new InvalidOperationException("broken");
        Add(data);
        return true;
    }
}

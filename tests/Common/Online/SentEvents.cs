using Torvane.Online;

namespace Pax.Tests.Online;

/// <summary>Analytics that keep all events in a list.</summary>
public sealed class SentEvents : List<IEvent>, IAnalyticsProvider
{
    /// <summary>Whether <see cref="SendEvent"/> throws an exception.</summary>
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

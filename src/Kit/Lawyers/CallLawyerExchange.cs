using Torvane.Online;

namespace Torvane.Pax.Lawyers;

/// <summary>Gives somebody who came as a prize back to the server.</summary>
public class CallLawyerExchange() : CallBase("Teacher/Exchange")
{
    public string Id { get; set => AddParameter("id", field = value); } = "";
    public eRarity Rarity { set => AddParameter("rarity", $"{value}".ToLowerInvariant()); }

    /// <summary>Comes with the call: whoever makes calls knows no screens.</summary>
    public ILawyerTokenEventsListener? Listener { get; set; }

    protected override void OnTerminatedOk()
    {
        Listener?.OnLawyerExchanged(Id);
        base.OnTerminatedOk();
    }

    protected override void OnTerminatedFail()
    {
        base.OnTerminatedFail();
        Listener?.OnLawyerExchangedFail(Id);
    }
}

using Torvane.Online;

namespace Torvane.Pax.Lawyers;

/// <summary>Asks the server to exchange a lawyer for tokens. The player has won this lawyer in a prize draw.</summary>
public class CallLawyerExchange() : CallBase("Teacher/Exchange")
{
    public string Id
    {
        get;
        set
        {
            field = value;
            AddParameter("id", value);
        }
    } = "";

    public eRarity Rarity { set => AddParameter("rarity", $"{value}".ToLowerInvariant()); }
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

using Autofac;
using Torvane.Core;

namespace Torvane.Pax.Lawyers;

/// <summary>Tokens for lawyers who come as prizes. They belong to the account: only replies of the server change them.</summary>
public sealed class LawyerTokenController(UserModel player)
{
    public const string CURRENCY_ID = "teachertoken";

    public string CurrencyType => CURRENCY_ID;
    public int GetPremiumAmount() => player.resources.GetValueOrDefault(CURRENCY_ID)?.Value ?? 0;
    public bool CanAffordPremiumPrice(int amount) => GetPremiumAmount() >= amount;
}

/// <summary>Hears whether the server took back somebody who came as a prize.</summary>
public interface ILawyerTokenEventsListener
{
    void OnLawyerExchanged(string exchangeId) { }
    void OnLawyerExchangedFail(string exchangeId);
}

/// <summary>A player whose lawyer wasn't taken back reads that nobody answered.</summary>
public sealed class PaxLawyerTokenEventsListener(UIGachaSpinAdapter spins) : ILawyerTokenEventsListener
{
    public void OnLawyerExchangedFail(string exchangeId) => spins.ShowErrorPopup();
}

public sealed class LawyerTokenModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<LawyerTokenController>().SingleInstance();
        builder.RegisterType<PaxLawyerTokenEventsListener>().As<ILawyerTokenEventsListener>().SingleInstance();
    }
}

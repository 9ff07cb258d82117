using Autofac;
using Torvane.Core;

namespace Torvane.Pax.Lawyers;

/// <summary>The tokens that the player gets for exchanging lawyers. Only answers of the server change the amount.</summary>
public sealed class LawyerTokenController(UserModel player)
{
    public const string CURRENCY_ID = "teachertoken";

    public string CurrencyType => CURRENCY_ID;
    public int GetPremiumAmount() => player.resources.GetValueOrDefault(CURRENCY_ID)?.Value ?? 0;
    public bool CanAffordPremiumPrice(int amount) => GetPremiumAmount() >= amount;
}

/// <summary>Called when the exchange of a lawyer for tokens has succeeded or failed, with <see cref="CallLawyerExchange.Id"/>.</summary>
public interface ILawyerTokenEventsListener
{
    void OnLawyerExchanged(string exchangeId) { }
    void OnLawyerExchangedFail(string exchangeId);
}

/// <summary>Shows the player a connection error if the exchange of a lawyer has failed.</summary>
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

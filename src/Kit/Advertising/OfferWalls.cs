using Torvane.Online;

namespace Torvane.Kit;

/// <summary>Whoever has a wall of offers: things to do elsewhere, for a reward in this game.</summary>
public interface IOfferWallProvider
{
    bool IsOfferwallAvailable { get; }

    /// <summary>False when it doesn't take the request.</summary>
    bool ShowOfferWall(Action onOpened, Action onClosed);
}

/// <summary>Asks each provider in turn. A game without any has no offers.</summary>
public sealed class OfferWalls(IEnumerable<IOfferWallProvider> providers, IAnalyticsProvider analytics)
{
    public bool IsOfferwallAvailable() => providers.Any(provider => provider.IsOfferwallAvailable);

    /// <summary>Answers whether somebody shows one.</summary>
    public bool ShowOfferwall(Action? onOpened, Action? onClosed)
    {
        return providers.Any(provider => provider.ShowOfferWall(() => Tell("OfferwallOpened", onOpened), () => Tell("OfferwallClosed", onClosed)));

        void Tell(string what, Action? listener)
        {
            analytics.SendEvent(new DesignEvent(what, Categories: ["Offerwall"]));
            listener?.Invoke();
        }
    }
}

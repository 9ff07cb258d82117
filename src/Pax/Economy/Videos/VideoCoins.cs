namespace Torvane.Pax.Economy;

/// <summary>What a film brings has to fit into the piggy bank at its end, and clients pay while it runs.</summary>
public sealed class VideoCoins(CurrencyService currencies, IVideoService videos, IZonesSystem zones)
{
    /// <summary>How many of these coins will find room once the film has ended.</summary>
    public double FindWhatFits(double coins)
    {
        var paid = 0d;
        if (!videos.HasNoAds)
            foreach (var office in zones.All<OfficeRoomController>()) paid += office.GetRewardWithin(FilmScreen.Seconds);
        return Math.Max(0, currencies.MoneyController.FindRoomFor(coins + paid) - paid);
    }
}

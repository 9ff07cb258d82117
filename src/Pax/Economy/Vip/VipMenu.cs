using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>
/// The gift, for a video. Whoever closes it has refused, unless the piggy bank was too full for it. Who has seen enough videos may hire
/// the doorman here, too.
/// </summary>
public sealed class VipMenu : PaxMenu
{
    private Label _description = null!, _amount = null!, _whatFits = null!, _whoCloses = null!;
    private VideoButton _videoButton = null!;
    private MiradorShopNoAdsWidget _noAdsOffer = null!;
    private double _fits;
    private bool _waits;

    [Inject] private readonly VipMenuController _controller = null!;
    [Inject] private readonly IVideoService _videos = null!;
    [Inject] private readonly PaxVipService _vip = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;

    public override void Refresh()
    {
        _noAdsOffer.Refresh();
        _fits = -1;
        ShowWhatFits();
    }

    protected override void PreShow()
    {
        _waits = false;
        Refresh();
    }

    /// <summary>Clients may fill the piggy bank while the gift is looked at, and wages make room.</summary>
    protected override void TickInternal(float deltaTime) => ShowWhatFits();

    /// <summary>Writes only what has changed. Once it has said that the gift waits, closing it is no refusal.</summary>
    private void ShowWhatFits()
    {
        var fits = _controller.FindWhatFits();
        if (!_vip.IsAvailable || fits == _fits) return;
        _fits = fits;
        var hasFilm = _videoButton.Object.ActiveSelf = _controller.HasOffer;
        _waits |= !hasFilm;
        _description.Localize(hasFilm ? _videos.KeyOf("UI_VIP_DESC") : "UI_VIP_FULL");
        var amount = Math.Floor(_vip.RewardAmount);
        _amount.Text = amount.ToMoney(World.Texts);
        _whatFits.Text = World.Texts.TellWhatFits(fits);
        _whatFits.Object.ActiveSelf = fits < amount;
        _whoCloses.Localize(_waits ? "UI_VIP_WAITS" : "UI_VIP_LEAVES");
    }

    public override void OnCloseButtonClicked()
    {
        if (!_waits) _controller.OnDismissButtonClicked();
        base.OnCloseButtonClicked();
    }

    protected override void Compose(Layout ui)
    {
        var gift = ui.Row(ui.Icon("money", 54), _amount = ui.Label("Amount", TextStyle.Number),
            _whatFits = ui.Label("WhatFits", TextStyle.Body with { Color = Theme.Bad }).Share()).Gap(8);
        gift.Align = Points.Middle;
        ui.Popup(PopupPlace.Middle, "UI_VIP_TITLE", "trophy",
            ui.Panel(_description = ui.Label("Description", TextStyle.Message)),
            ui.Panel(gift, _videoButton = ui.Video("VipVideoButton", "VIP", _controller.OnVideoFinished),
                _whoCloses = ui.Label("WhoCloses", TextStyle.Body with { Align = TextAlign.Center })),
            _noAdsOffer = ui.Part<MiradorShopNoAdsWidget>(offer =>
            {
                offer.inAppStaticId = ShopItemAvailabilityService.NO_ADS;
                offer.Context = "Vip";
            }));
        _noAdsOffer.onPurchaseDoneSuccessfully += _ => Refresh();
    }
}

public sealed class VipMenuController(
    PaxVipService vip, VideoCoins coins, IResourcesEffectsService effectsService, ISoundService soundService,
    IAnalyticsProvider analyticsProvider, IVideoService videoService) : MenuController<VipMenu>
{
    public bool IsThere => vip.IsAvailable;

    /// <summary>Its film, or its click. For a trifle nobody watches one: wages make room for that each minute.</summary>
    public bool HasOffer => IsThere && FindWhatFits() >= vip.RewardAmount / 10;

    /// <summary>Of the gift, how many coins the piggy bank keeps, also if clients pay during the film.</summary>
    public double FindWhatFits() => Math.Floor(coins.FindWhatFits(vip.RewardAmount));

    public void OnVideoFinished()
    {
        var amount = vip.RewardAmount;
        if (!vip.TryClaim()) return;
        effectsService.AddCurrencyAnimatedFromUiPoint(eResourceType.MONEY, amount, Vector2.Zero);
        soundService.PlaySound(Sounds.MoneyExplosion);
        HideMenu();
        var watched = videoService.HasNoAds ? ShowAdEvent.eShowAdWatch.NO_ADS : ShowAdEvent.eShowAdWatch.VIDEO;
        analyticsProvider.SendEvent(new ShowAdEvent(watched, ShowAdEvent.eShowAdOrigin.VIP));
    }

    public void OnDismissButtonClicked() => vip.TryDismiss();

    protected override void PostShow() => vip.SendEvent("OPEN");
}

using Pax.Engine;
using Pax.Tests.Game;
using Torvane.Pax.Game.Audio;

namespace Pax.Tests.Economy;

public sealed class VipTests : IDisposable
{
    private readonly Practice _practice = new();

    private PaxVipService Vip => _practice.Get<PaxVipService>();

    public void Dispose() => _practice.Dispose();

    [Fact]
    public void A_gift_is_paid_once_as_it_was_promised()
    {
        Assert.False(Vip.TryClaim());
        _practice.World.Play(1);
        var promised = Vip.RewardAmount;
        Assert.True(promised >= 80);
        _practice.Stars = 60;
        _practice.CloseMenus();
        var spare = _practice.Money.FindRoomFor(double.MaxValue);
        _practice.Do(() => _practice.Money.AddAmount(spare));
        _practice.Until(() => Vip.IsAvailable, minutes: 11);
        Assert.Equal(promised, Vip.RewardAmount);
        Assert.Equal((false, false), (_practice.Game.Sees("VipButton"), IsHeard()));
        _practice.Do(() => _practice.Money.SpendAmount(spare));
        _practice.Until(IsHeard);
        _practice.World.Play(0.5);
        Assert.True(_practice.Game.Sees("VipButton"));
        _practice.Press("VipButton");
        var menu = _practice.Get<VipMenuController>();
        var money = _practice.Money.GetAmount();
        menu.OnVideoFinished();
        menu.OnVideoFinished();
        _practice.World.Play(4);
        Assert.InRange(_practice.Money.GetAmount(), money + promised - 20, money + promised + 1);
        Assert.Equal((false, false), (Vip.IsAvailable, _practice.Game.Sees("VipMenu")));
        Assert.False(_practice.Game.Sees("VipButton"));
        Assert.True(Vip.RewardAmount > promised, "The next one knows the new stars");
    }

    [Fact]
    public void It_rings_once_however_often_the_piggy_bank_has_room_for_it()
    {
        _practice.CloseMenus();
        var spare = _practice.Money.FindRoomFor(double.MaxValue);
        _practice.Do(() => _practice.Money.AddAmount(spare));
        for (var gift = 0; gift < 2; gift++)
        {
            _practice.Until(() => Vip.IsAvailable, minutes: 11);
            var rings = 0;
            for (var purchase = 0; purchase < 3; purchase++)
            {
                _practice.Do(() => _practice.Money.SpendAmount(spare));
                _practice.Until(() => _practice.Game.Sees("VipButton"));
                if (IsHeard()) rings++;
                _practice.Until(() => !IsHeard());
                _practice.Do(() => _practice.Money.AddAmount(spare));
                _practice.Until(() => !_practice.Game.Sees("VipButton"));
            }
            Assert.Equal(1, rings);
            _practice.Do(Vip.TryDismiss);
        }
    }

    [Fact]
    public void No_film_is_offered_for_coins_that_would_be_lost_though_the_menu_is_open_already()
    {
        _practice.CloseMenus();
        _practice.Until(() => Vip.IsAvailable, minutes: 11);
        _practice.Do(() => _practice.Money.SpendAmount(_practice.Money.GetAmount()));
        _practice.Until(() => _practice.Game.Sees("VipButton"));
        _practice.Press("VipButton");
        Assert.Equal((true, false), WhatIsSeen());
        var spare = _practice.Money.FindRoomFor(double.MaxValue);
        _practice.Do(() => _practice.Money.AddAmount(spare));
        _practice.World.Play(0.1);
        Assert.Equal((false, true), WhatIsSeen());
        _practice.Do(() => _practice.Money.SpendAmount(spare));
        _practice.World.Play(0.1);
        Assert.Equal((true, false), WhatIsSeen());

        (bool Film, bool IsFull) WhatIsSeen() => (_practice.Game.Sees("VipVideoButton"), _practice.World.Scenes.FindObject("VipMenu")!
            .GetAllBelow<Label>().Any(label => label.Text == _practice.World.Texts.Get("UI_WELCOME_FULL")));
    }

    /// <summary>Who has the doorman gets his gift at once, so he needs room for nothing else.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_promised_before_the_film_still_fits_after_it(bool hasDoorman)
    {
        if (hasDoorman) _practice.Do(() => _practice.Get<IManagerService>().HireManager("NO_ADS"));
        var lawyer = _practice.HireFor();
        _practice.CloseMenus();
        _practice.Until(() => Vip.IsAvailable, minutes: 11);
        _practice.Do(() => _practice.Money.SpendAmount(_practice.Money.GetAmount()));
        _practice.Until(() => _practice.Game.Sees("VipButton"));
        _practice.Press("VipButton");
        _practice.Until(() => lawyer.ZoneTimedJob!.CurrentJob?.Progress is > 0.3f and < 0.6f);

        var gift = (double)Vip.RewardAmount;
        _practice.Do(() => _practice.Money.AddAmount(Room() - gift + 1));
        do
        {
            _practice.Do(() => _practice.Money.SpendAmount(1));
            _practice.World.Step(0.01f);
        }
        while (!_practice.Game.Sees("VipVideoButton"));
        Assert.Equal(gift + (hasDoorman ? 0 : _practice.Office().GetReward()), Room(), 1d);
        _practice.Press("VipVideoButton");
        _practice.Until(() => !Vip.IsAvailable);
        Assert.InRange(Room(), gift, double.MaxValue);

        double Room() => _practice.Money.FindRoomFor(double.MaxValue);
    }

    private bool IsHeard() => _practice.World.Sound.Playing.Any(voice => voice.Clip.Name == PaxSounds.VIP_ALERT);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Closing_the_menu_refuses_the_gift(bool byKey)
    {
        _practice.Until(() => Vip.IsAvailable, minutes: 11);
        _practice.Get<VipMenuController>().ShowMenu();
        _practice.World.Play(1);
        if (byKey) _practice.Game.Press(Key.Escape);
        else _practice.Game.Press("VipMenuClose");
        Assert.False(Vip.IsAvailable);
        Assert.Empty(_practice.Problems);
    }
}

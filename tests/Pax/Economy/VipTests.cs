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
    public void The_gift_of_a_VIP_pays_the_promised_amount_once()
    {
        Assert.False(Vip.TryClaim());
        _practice.World.Play(1);
        var promised = Vip.RewardAmount;
        Assert.True(promised >= 80);
        _practice.Stars = 60;
        _practice.CloseMenus();
        _practice.Until(() => Vip.IsAvailable, minutes: 11);
        Assert.Equal(promised, Vip.RewardAmount);
        Fill(except: _practice.Money.Capacity);
        _practice.Until(() => _practice.Game.Sees("VipButton"));
        _practice.Press("VipButton");
        var menu = _practice.Get<VipMenuController>();
        var money = _practice.Money.GetAmount();
        menu.OnVideoFinished();
        menu.OnVideoFinished();
        _practice.World.Play(4);
        Assert.InRange(_practice.Money.GetAmount(), money + promised - 20, money + promised + 1);
        Assert.Equal((false, false), (Vip.IsAvailable, _practice.Game.Sees("VipMenu")));
        Assert.False(_practice.Game.Sees("VipButton"));
        Assert.True(Vip.RewardAmount > promised, "The next gift doesn't grow with the stars");
    }

    /// <summary>Without enough room, the menu offers no film, and closing it doesn't refuse the gift.</summary>
    [Fact]
    public void A_VIP_waits_while_the_piggy_bank_has_no_room_for_his_gift()
    {
        _practice.CloseMenus();
        Fill(except: 0);
        _practice.Until(IsAlertHeard, minutes: 11);
        _practice.World.Play(0.5);
        var gift = Math.Floor(Vip.RewardAmount);
        foreach (var (room, hasFilm) in new[] { (gift / 10 - 2, false), (gift / 2, true) })
        {
            Fill(except: room);
            _practice.Press("VipButton");
            Assert.Equal(hasFilm, _practice.Game.Sees("VipVideoButton"));
            Assert.EndsWith($"room for {Math.Floor(room)}", _practice.World.Scenes.FindObject("VipMenu")!.FindBelow("WhatFits")!.Get<Label>()!.Text);
            Assert.Contains(hasFilm ? "leaves" : "will wait", TextAboutClosing());
            _practice.Game.Press("VipMenuClose");
            Assert.Equal((!hasFilm, !hasFilm), (Vip.IsAvailable, _practice.Game.Sees("VipButton")));
        }
    }

    /// <summary>The room in the piggy bank changes while the menu is open, but what the player has read there still holds.</summary>
    [Fact]
    public void A_VIP_stays_after_his_menu_closes_if_the_menu_said_that_he_would_wait()
    {
        _practice.CloseMenus();
        _practice.Until(() => Vip.IsAvailable, minutes: 11);
        Fill(except: Vip.RewardAmount + 1);
        _practice.Until(() => _practice.Game.Sees("VipButton"));
        _practice.Press("VipButton");
        foreach (var (room, hasFilm) in new[] { (0, false), (2 * Vip.RewardAmount, true) })
        {
            Fill(except: room);
            _practice.World.Play(0.1);
            Assert.Equal(hasFilm, _practice.Game.Sees("VipVideoButton"));
            Assert.Contains("will wait", TextAboutClosing());
        }
        _practice.Game.Press(Key.Escape);
        Assert.True(Vip.IsAvailable);
    }

    private string TextAboutClosing() => _practice.World.Scenes.FindObject("VipMenu")!.FindBelow("WhoCloses")!.Get<Label>()!.Text;

    private void Fill(double except) => _practice.Do(() =>
    {
        _practice.Money.SpendAmount(_practice.Money.GetAmount());
        _practice.Money.AddAmount(_practice.Money.Capacity - except);
    });

    /// <summary>Clients pay during the film, so their coins need room as well. With the doorman there is no film.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void All_coins_that_the_menu_of_a_VIP_promises_still_fit_into_the_piggy_bank_when_the_video_has_ended(bool hasDoorman)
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
        while (_practice.Get<VipMenuController>().GetCoinsThatFit() < Math.Floor(gift));
        Assert.Equal(gift + (hasDoorman ? 0 : _practice.Office().GetReward()), Room(), 1d);
        _practice.Press("VipVideoButton");
        _practice.Until(() => !Vip.IsAvailable);
        Assert.InRange(Room(), gift - 1, double.MaxValue);

        double Room() => _practice.Money.GetAmountThatFits(double.MaxValue);
    }

    private bool IsAlertHeard() => _practice.World.Sound.Playing.Any(voice => voice.Clip.Name == PaxSounds.VIP_ALERT);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Closing_the_menu_of_a_VIP_refuses_his_gift(bool byKey)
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

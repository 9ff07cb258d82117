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
        Assert.True(Vip.RewardAmount > promised, "The next one knows the new stars");
    }

    /// <summary>Nobody refuses what he couldn't take, and nobody watches a film for coins that are lost.</summary>
    [Fact]
    public void He_comes_though_the_piggy_bank_is_full_and_waits_until_it_has_room()
    {
        _practice.CloseMenus();
        Fill(except: 0);
        _practice.Until(IsHeard, minutes: 11);
        _practice.World.Play(0.5);
        var gift = Math.Floor(Vip.RewardAmount);
        foreach (var (room, hasFilm) in new[] { (gift / 10 - 2, false), (gift / 2, true) })
        {
            Fill(except: room);
            _practice.Press("VipButton");
            Assert.Equal(hasFilm, _practice.Game.Sees("VipVideoButton"));
            Assert.EndsWith($"room for {Math.Floor(room)}", _practice.World.Scenes.FindObject("VipMenu")!.FindBelow("WhatFits")!.Get<Label>()!.Text);
            Assert.Contains(hasFilm ? "leaves" : "will wait", Closing());
            _practice.Game.Press("VipMenuClose");
            Assert.Equal((!hasFilm, !hasFilm), (Vip.IsAvailable, _practice.Game.Sees("VipButton")));
        }
    }

    /// <summary>Clients pay and wages are due while he is looked at: what the player has read still holds as he closes.</summary>
    [Fact]
    public void Once_it_was_said_that_he_waits_he_does()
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
            Assert.Contains("will wait", Closing());
        }
        _practice.Game.Press(Key.Escape);
        Assert.True(Vip.IsAvailable);
    }

    private string Closing() => _practice.World.Scenes.FindObject("VipMenu")!.FindBelow("WhoCloses")!.Get<Label>()!.Text;

    private void Fill(double except) => _practice.Do(() =>
    {
        _practice.Money.SpendAmount(_practice.Money.GetAmount());
        _practice.Money.AddAmount(_practice.Money.Capacity - except);
    });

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
        while (_practice.Get<VipMenuController>().FindWhatFits() < Math.Floor(gift));
        Assert.Equal(gift + (hasDoorman ? 0 : _practice.Office().GetReward()), Room(), 1d);
        _practice.Press("VipVideoButton");
        _practice.Until(() => !Vip.IsAvailable);
        Assert.InRange(Room(), gift - 1, double.MaxValue);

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

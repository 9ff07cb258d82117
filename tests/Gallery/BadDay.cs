using System.Numerics;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Makes something in the game throw an exception every ten seconds. Everything else in the practice has to go on.</summary>
internal sealed class BadDay(World world)
{
    private const int SecondsBetweenFaults = 10, Hour = 3600;

    private readonly Services _game = world.Scenes.Find("Game")!.Services!;
    private readonly Random _random = new(7);

    /// <summary>Plays this number of hours with faults, and returns the coins that the practice earned in the last one.</summary>
    public double Play(int hours)
    {
        var money = _game.Resolve<CurrencyService>().MoneyController;
        var earnedBeforeLastHour = 0.0;
        for (var second = 0; second < hours * Hour; second += SecondsBetweenFaults)
        {
            if (second == (hours - 1) * Hour) earnedBeforeLastHour = money.GetLifeTimeAmount();
            money.SpendAmount(money.GetAmount() / 2); // The piggy bank must not get full.
            using (world.Loop.Enter()) CauseFault();
            world.Play(SecondsBetweenFaults, frame: 0.1f);
        }
        return money.GetLifeTimeAmount() - earnedBeforeLastHour;
    }

    /// <summary>Closes all menus and clicks on the reception. Returns whether its menu has opened.</summary>
    public bool TryOpenMenuByClick()
    {
        var screens = _game.Resolve<PaxUISystem>();
        while (screens.CurrentMenuInStack is not null)
        {
            screens.HideTopMostMenu();
            world.Play(1);
        }
        var room = world.Scenes.FindObject("RECEPTION")!;
        world.Input.Move(world.MainCamera!.WorldToScreen(room.ToWorld(room.Get<Collider>()!.Center)).AsVector2());
        world.Step(0.02f);
        world.Input.Press();
        world.Step(0.02f);
        world.Input.Release();
        world.Play(1);
        return screens.CurrentMenuInStack is BaseRoomMenu;
    }

    /// <summary>Chooses a person, a room, a job, a menu or an event handler at random, and makes it throw an exception.</summary>
    private void CauseFault()
    {
        switch (_random.Next(5))
        {
            case 0: Pick(world.Scenes.FindAll<PaxPeopleView>()).Object.Add<FaultyComponent>(); break;
            case 1: Pick(world.Scenes.FindAll<Torvane.Pax.Game.City.PaxZoneView>()).Object.Add<FaultyComponent>(); break;
            case 2: Pick(_game.Resolve<IZonesSystem>().All<PaxZoneController>()).TimedJobs.CreateJob(new FaultyJobListener(), 5, []).Start(); break;
            case 3: OpenFaultyMenu(); break;
            default: AddFaultyHandler(); break;
        }
    }

    private void OpenFaultyMenu()
    {
        var popup = Pick(world.Scenes.FindAll<GenericPopup>(includeInactive: true));
        popup.onShow = _ => throw new InvalidOperationException("Test fault: a menu throws while it opens");
        _game.Resolve<GenericPopupController>().ShowMenu("", "", "", showCloseButton: true);
        world.Loop.Start(async () =>
        {
            await world.Loop.Seconds(3);
            _game.Resolve<PaxUISystem>().HideTopMostMenu();
        });
    }

    private void AddFaultyHandler()
    {
        var currencies = _game.Resolve<CurrencyService>();
        currencies.BalancesChanged += ThrowOnce;

        void ThrowOnce()
        {
            currencies.BalancesChanged -= ThrowOnce;
            throw new InvalidOperationException("Test fault: an event handler throws");
        }
    }

    private T Pick<T>(IReadOnlyList<T> things) => things[_random.Next(things.Count)];

    /// <summary>Throws in its first frame, and never again.</summary>
    private sealed class FaultyComponent : Component, IFrame
    {
        public void OnFrame(float seconds)
        {
            Enabled = false;
            throw new InvalidOperationException("Test fault: a component throws in its frame");
        }
    }

    private sealed class FaultyJobListener : ITimedJobEventsListener
    {
        public void OnJobStarted(TimedJobController job) { }
        public void OnJobProgress(TimedJobController job) => throw new InvalidOperationException("Test fault: a job's progress throws");
        public void OnJobFinished(TimedJobController job) => throw new InvalidOperationException("Test fault: a job's end throws");
    }
}

using System.Numerics;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>Every ten seconds something in the practice fails. All else has to go on.</summary>
internal sealed class BadDay(World world)
{
    private const int SecondsBetween = 10, Hour = 3600;

    private readonly Services _game = world.Scenes.Find("Game")!.Services!;
    private readonly Random _chance = new(7);

    /// <summary>Answers what was earned in the last hour, after all that.</summary>
    public double Live(int hours)
    {
        var money = _game.Resolve<CurrencyService>().MoneyController;
        var before = 0.0;
        for (var second = 0; second < hours * Hour; second += SecondsBetween)
        {
            if (second == (hours - 1) * Hour) before = money.GetLifeTimeAmount();
            money.SpendAmount(money.GetAmount() / 2);
            using (world.Loop.Enter()) Break();
            world.Play(SecondsBetween, frame: 0.1f);
        }
        return money.GetLifeTimeAmount() - before;
    }

    public bool TapWorks()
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

    private void Break()
    {
        switch (_chance.Next(5))
        {
            case 0: Any(world.Scenes.FindAll<PaxPeopleView>()).Object.Add<Fault>(); break;
            case 1: Any(world.Scenes.FindAll<Torvane.Pax.Game.City.PaxZoneView>()).Object.Add<Fault>(); break;
            case 2: Any(_game.Resolve<IZonesSystem>().All<PaxZoneController>()).TimedJobs.CreateJob(new FaultyWork(), 5, []).Start(); break;
            case 3:
                var popup = Any(world.Scenes.FindAll<GenericPopup>(inactive: true));
                popup.onShow = _ => throw new InvalidOperationException("A menu");
                _game.Resolve<GenericPopupController>().ShowMenu("", "", "", showCloseButton: true);
                world.Loop.Start(async () =>
                {
                    await world.Loop.Seconds(3);
                    _game.Resolve<PaxUISystem>().HideTopMostMenu();
                });
                break;
            default:
                var currencies = _game.Resolve<CurrencyService>();
                currencies.BalancesChanged += Fail;

                void Fail()
                {
                    currencies.BalancesChanged -= Fail;
                    throw new InvalidOperationException("A handler");
                }
                break;
        }
    }

    private T Any<T>(IReadOnlyList<T> things) => things[_chance.Next(things.Count)];

    private sealed class Fault : Component, IFrame
    {
        public void OnFrame(float seconds)
        {
            Enabled = false;
            throw new InvalidOperationException("A part");
        }
    }

    private sealed class FaultyWork : ITimedJobEventsListener
    {
        public void OnJobStarted(TimedJobController job) { }
        public void OnJobProgress(TimedJobController job) => throw new InvalidOperationException("A job");
        public void OnJobFinished(TimedJobController job) => throw new InvalidOperationException("A job's end");
    }
}

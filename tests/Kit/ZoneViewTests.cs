using Autofac;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.FSM;

namespace Pax.Tests.Kit;

/// <summary>A hut whose second level has the model of the first one.</summary>
public sealed class ZoneViewTests : SceneTest
{
    private static readonly Material s_paper = new("paper", Color.White);
    private readonly TimeService _time;
    private readonly ZoneView _hut;

    public ZoneViewTests()
    {
        _time = new TimeService(new TimeService.Settings(), new Noon(), World);
        Scene.Services = Services.Build(World, builder => builder.RegisterInstance(_time).As<ITimeService>());
        foreach (var look in (string[])["00", "01", "02", "Building"]) World.Templates.Add($"Huts/HUT_{look}", hut =>
        {
            hut.Add(new Model(Sculptor.Make(s =>
            {
                s.Box(0, 0, 0, 1, 1, 1, Color.White);
                s.Part("soft shadow");
                s.Box(0, 1, 0, 1, 1, 1, Color.White);
            })));
            hut.AddChild("Desk").Add<BaseSlotView>();
        });
        var village = Scene.AddChild("Village").Add(new ZoneView());
        _hut = village.Object.AddChild("Hut").Add(new ZoneView
        {
            prefabFolder = "Huts", prefabPrefix = "HUT", placeholderMaterial = s_paper, highlightMaterial = s_paper,
        });
        _hut.Object.AddChild("Porch").Add<BaseSlotView>();
        _hut.Initialize();
        _hut.SetVisualOverrides([1, 1, 2]);
        Assert.Equal((village, "Porch"), (_hut.ParentZoneView, Places));
    }

    private SceneObject Look => _hut.Object.Children[^1];
    private string Places => string.Join(" ", _hut.Slots.Select(slot => ((BaseSlotView)slot).Name));

    [Fact]
    public void A_zone_shows_the_model_of_its_level_or_of_its_building_site_and_has_the_slots_of_that_model()
    {
        foreach (var (level, look) in new[] { (0, "HUT_00"), (2, "HUT_01"), (3, "HUT_02") })
        {
            _hut.ShowLevel(level);
            Assert.Equal((look, "Porch Desk", 2), (Look.Name, Places, _hut.Object.Children.Count));
        }
        var desk = _hut.Slots[1];
        _hut.ShowBuilding();
        Assert.Equal(("HUT_Building", "Porch Desk"), (Look.Name, Places));
        Assert.DoesNotContain(desk, _hut.Slots);
        _hut.Dispose();
        _hut.RefreshSlots();
        Assert.Equal(("Porch", 1), (Places, _hut.Object.Children.Count));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_placeholder_and_a_selected_zone_are_drawn_in_a_special_material()
    {
        _hut.ShowPlaceholder();
        var model = Look.Get<Model>()!;
        Assert.Equal(("HUT_01", s_paper, null), (Look.Name, model.MaterialOf(0), model.MaterialOf(1)));
        _hut.HidePlaceholder();
        Assert.Equal(("HUT_00", true), (Look.Name, Look.Get<Model>()!.IsPlain));

        _hut.ShowSelectionHighlight();
        Assert.Equal(s_paper, Look.Get<Model>()!.MaterialOf(0));
        _hut.HideSelectionHighlight();
        Assert.True(Look.Get<Model>()!.IsPlain);
    }

    [Fact]
    public void The_model_of_a_zone_is_told_of_its_opening_hours_only_while_it_is_shown()
    {
        World.Templates.Add("Huts/HUT_02", hut => hut.Add<Shop>());
        _hut.ShowLevel(3);
        var shop = Look.Get<Shop>()!;
        _time.SetGameTime(1000);
        _time.AdvanceGameTime(1);
        Assert.True(shop.IsOnSchedule);
        _hut.ShowLevel(0);
        _time.SetGameTime(2000);
        _time.AdvanceGameTime(1);
        Assert.True(shop.IsOnSchedule);

        // A component that was destroyed without unregistering is removed.
        var stall = Scene.AddChild("Stall").Add<Shop>();
        _time.Register(stall);
        stall.Object.Destroy();
        _time.SetGameTime(1000);
        _time.AdvanceGameTime(1);
        Assert.False(stall.IsOnSchedule);
    }

    private sealed class Noon : ITimeProvider { public int Time => 0; }

    private sealed class Shop : Component, ITimeScheduled
    {
        public IReadOnlyList<TimeSchedule> Schedule { get; } = [new(900, 1800)];
        public bool IsOnSchedule { get; private set; }
        public void OnTimeScheduleStart(int unifiedTime) => IsOnSchedule = true;
        public void OnTimeScheduleFinish(int unifiedTime) => IsOnSchedule = false;
    }

    [Fact]
    public void The_state_machine_of_a_model_is_told_when_the_zone_is_in_use()
    {
        World.Templates.Add("Huts/HUT_01", hut => hut.Add<Fsm>(fsm =>
        {
            fsm.Graph = new Graph();
            fsm.Graph.Hears("USING_STARTED", "USING_FINISHED");
            fsm.Graph.State("Quiet").On("USING_STARTED", "Busy");
            fsm.Graph.State("Busy").On("USING_FINISHED", "Quiet");
        }));
        _hut.ShowLevel(1);
        var machine = Look.Get<Fsm>()!;
        World.Step(0.1f);
        _hut.OnStartUsing();
        Assert.Equal("Busy", machine.CurrentState);
        _hut.OnFinishUsing();
        Assert.Equal("Quiet", machine.CurrentState);
    }
}

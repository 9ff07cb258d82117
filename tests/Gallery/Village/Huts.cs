using System.Numerics;
using Pax.Engine;
using Torvane.Core;
using Torvane.FSM;
using Torvane.Pax.Game.City;
using Torvane.Pax.Game.UI.Utils;

namespace Pax.Gallery;

/// <summary>The zones of the village: huts with a bench for two, and tables on the green that only two guests together can use.</summary>
internal sealed class Huts : IZoneStaticModelsService, IZoneTimedJobEffectsService
{
    public const string Green = "GREEN", Hut = "HUT", Table = "TABLE";

    private static readonly Dictionary<string, ZoneStaticModel> s_kinds = new()
    {
        [Hut] = new() { id = Hut, zoneType = Hut, maxLevel = 3, buildDuration = [6], jobDuration = [6, 4], visualLevels = [1, 1, 2] },
        [Green] = new() { id = Green, zoneType = Green, maxLevel = 1 },
        [Table] = new() { id = Table, zoneType = Table, maxLevel = 1, jobDuration = [8] },
    };

    private static readonly Material s_paper = new("paper", Color.White.Fade(0.8f)), s_light = new("light", Color.Hex("FFF2A8").Fade(0.3f));

    /// <summary>Lets flags wave. Each begins at a random time, so that they don't move together.</summary>
    private static readonly ClipSet s_flag = new(new Clip("wave", 2)
    {
        Loops = true,
        Moves = static (flag, share) => flag.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Sin(share * MathF.Tau) / 2),
        Behaviours = [new AnimatorPlayRandomTime(0, 2)],
    });

    private static readonly ClipSet s_smoke = new(new Clip("rise", 1.5f)
    {
        Loops = true,
        Moves = static (smoke, share) =>
        {
            smoke.LocalPosition = new Vector3(0, share, 0);
            smoke.LocalScale = new Vector3(0.4f + share);
        },
    });

    public ZoneStaticModel? FindZoneStaticModel(string templateId) => s_kinds.GetValueOrDefault(templateId);

    /// <summary>While a guest uses a hut: lights the hut, lets smoke rise, and shows a cake that grows with the progress.</summary>
    public ITimedJobEffect[] CreateEffects(ZoneController zone) =>
        zone.model.template.id == Hut ? [new Baking((ZoneView)zone.baseView!)] : [];

    public static void Register(Templates templates)
    {
        templates.Add("Village/HUT_00", hut => hut.Add(new Model(Sites.PegsAroundFutureArea(2.6, 2.2))));
        templates.Add("Village/HUT_Building", hut =>
        {
            hut.Add(new Model(Sites.PegsAroundFutureArea(2.6, 2.2)));
            hut.AddChild("Bricks", new Vector3(-0.5f, 0, 0)).Add(new Model(Sites.Bricks));
            hut.AddChild("Mixer", new Vector3(0.6f, 0, 0.2f)).Add(new Model(Sites.Mixer));
        });
        templates.Add("Village/HUT_01", hut => BuildHut(hut, floors: 1, look: 0));
        templates.Add("Village/HUT_02", hut => BuildHut(hut, floors: 2, look: 3));
        templates.Add("Village/GREEN_01", green => AddThing(green, Furniture.Planter));
        templates.Add("Village/TABLE_01", BuildTable);
        templates.Add("Village/Work", work =>
        {
            work.Add<TimedJobDefaultView>();
            var sign = work.AddChild("Sign", new Vector3(0, 1.9f, 0));
            sign.Add(new Model(Garden.Plus) { CastsShadow = false });
            sign.Add(new Rotate { RotationSpeed = 120, Axis = Vector3.UnitY });
        });
    }

    public static void Build(SceneObject scene)
    {
        scene.AddChild("Ground", new Vector3(-7, 0, -1.5f)).Add(new Ground(14, 7.5f));
        for (var i = 0; i < 3; i++) AddZone(scene, $"HUT_{i + 1}", Hut, new Vector3(i * 4 - 4, 0, -3), level: i < 2 ? 1 : 0);
        var green = AddZone(scene, Green, Green, new Vector3(0, 0, 2.2f), level: 1);
        foreach (var x in (float[])[-2.8f, 2.8f]) AddZone(green, $"TABLE_{x}", Table, new Vector3(x, 0, 2.2f), level: 1);
    }

    private static SceneObject AddZone(SceneObject parent, string id, string kind, Vector3 place, int level)
    {
        var zone = parent.AddChild(id);
        zone.Position = place;
        zone.Add(new ZoneView
        {
            Id = id, TemplateId = kind, InitialLevel = level, prefabFolder = "Village", prefabPrefix = kind,
            placeholderMaterial = s_paper, highlightMaterial = s_light,
        });
        return zone;
    }

    /// <summary>Builds a hut and its bench. Guests walk to a point before the bench, and sit down from there.</summary>
    private static void BuildHut(SceneObject hut, int floors, int look)
    {
        hut.Add(new Model(Houses.House(2.4, 2, look, floors)));
        var flag = hut.AddChild("Flag", new Vector3(1.3f, 0.9f, 1.05f));
        flag.Add(new Model(Sculptor.Make(s => s.Box(0.3, 0, 0, 0.6, 0.4, 0.03, Paint.Coral))));
        flag.Add<Animator>(animator => animator.Clips = s_flag);
        AddThing(hut.AddChild("Bench", new Vector3(0, 0, 1.8f), 180), Street.Bench);
        foreach (var x in (float[])[-0.35f, 0.35f])
        {
            var before = hut.AddChild("Before", new Vector3(x, 0, 2.4f), 180);
            AddPlace(hut, new Vector3(x, 0, 1.8f), 180).remotePoint = before;
        }
        var puff = hut.AddChild("Smoke", new Vector3(0.43f, 1.8f + floors * 1.2f, 0.05f)).AddChild("Puff");
        puff.Add(new Model(Sculptor.Make(s => s.Ball(0, 0, 0, 0.2, 0.4, Color.White))) { CastsShadow = false });
        puff.Add<Animator>(animator => animator.Clips = s_smoke);
        hut.Add<Fsm>(fsm => fsm.Graph = new ChimneyGraph());
        hut.AddChild("Lantern", new Vector3(-1.5f, 0, 1.2f)).Add<Lantern>();
    }

    private static void BuildTable(SceneObject table)
    {
        AddThing(table, Furniture.CoffeeTable);
        var left = AddPlace(table, new Vector3(-0.75f, 0, 0), -90);
        var right = AddPlace(table, new Vector3(0.75f, 0, 0), 90);
        left.slotDependency = right;
        right.slotDependency = left;
        foreach (var place in (BaseSlotView[])[left, right]) place.Object.Add(new Model(Furniture.Chair(Paint.Teal)));
    }

    /// <summary>Adds a mesh that guests walk around.</summary>
    private static void AddThing(SceneObject place, Mesh mesh)
    {
        place.Add(new Model(mesh));
        place.Add<Obstacle>();
    }

    private static BaseSlotView AddPlace(SceneObject thing, Vector3 at, float turn) =>
        thing.AddChild("Place", at, turn).Add<BaseSlotView>(place =>
        {
            place.hasAnimationAssociated = true;
            place.animationName = "sit";
        });

    private sealed class Baking(ZoneView hut) : ITimedJobEffect
    {
        private readonly SceneObject _cake = hut.Object.AddChild("Cake", new Vector3(0, 0.4f, 2.9f));

        public void MergeEffect(ITimedJobEffect effect) { }

        public void Start()
        {
            hut.ShowSelectionHighlight();
            hut.OnStartUsing();
            _cake.Add(new Model(Garden.ToyRing));
            Apply(0);
        }

        public void Apply(float progress) => _cake.LocalScale = new Vector3(progress);

        public void Finish()
        {
            hut.HideSelectionHighlight();
            hut.OnFinishUsing();
            _cake.Destroy();
        }
    }

    /// <summary>Shows smoke while the hut is used.</summary>
    private sealed class ChimneyGraph : Graph
    {
        public ChimneyGraph()
        {
            State("Cold", new Smoke(false)).On("USING_STARTED", "Warm");
            State("Warm", new Smoke(true)).On("USING_FINISHED", "Cold");
            Hears("USING_STARTED", "USING_FINISHED");
        }
    }

    private sealed class Smoke(bool isSeen) : StateAction
    {
        protected override void OnEnter() => Machine.Object.FindChild("Smoke")!.ActiveSelf = isSeen;
    }

    /// <summary>Shines from 19:00 to 6:00.</summary>
    private sealed class Lantern : Component, ITimeScheduled
    {
        private SceneObject _light = null!;

        public IReadOnlyList<TimeSchedule> Schedule { get; } = [new(1900, TimeService.UNIFIED_DAY), new(-1, 600)];
        public bool IsOnSchedule => _light.ActiveSelf;
        public void OnTimeScheduleStart(int unifiedTime) => _light.ActiveSelf = true;
        public void OnTimeScheduleFinish(int unifiedTime) => _light.ActiveSelf = false;

        protected override void OnCreated()
        {
            _light = Object.AddChild("Light", new Vector3(0, 1.2f, 0));
            _light.Add(new Model(Sculptor.Make(s => s.Ball(0, 0, 0, 0.22, 0.44, Paint.Glow("FFE9A8")))) { CastsShadow = false });
            _light.ActiveSelf = false;
        }
    }
}

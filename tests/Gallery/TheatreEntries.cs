using System.Numerics;
using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Audio;
using Torvane.Core.Game.Utils;
using Torvane.FSM;
using Torvane.Pax.Game.Audio;
using Torvane.Pax.Game.City;
using Torvane.Pools;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// The entry `theatre`, which tries out pools of objects, animators and music in a small play. The player can turn the stage. Each act has a title, a
/// song and some parts. The actors come from object pools, and return there after each act.
/// </summary>
[Entries]
public static class TheatreEntries
{
    private const string Cheer = "happy";
    private const float ActSeconds = 6;

    public static readonly Dictionary<string, Action<World>> All = new() { ["theatre"] = Show };

    private sealed record Act(string Id, string? Song, params Part[] Parts) : IModel { public string Id { get; set; } = Id; }

    /// <param name="Kind">Pool that the actor comes from: "Person" or "Dog".</param>
    /// <param name="Clips">Name of the actor's set of animations in <see cref="s_library"/>.</param>
    /// <param name="CheerAnimation">Animation that replaces <see cref="Cheer"/> for this part. Null if nothing replaces it.</param>
    private sealed record Part(string Id, string Kind, string Clips, string? CheerAnimation = null) : IModel { public string Id { get; set; } = Id; }

    private static readonly Act[] s_acts =
    [
        new("The cats' waltz", PaxSounds.CATS_WALTZ,
            new("Mia", "Person", "Merry"), new("Max", "Dog", "Merry"), new("Tom", "Person", "Tired")),
        new("A dog's walk", PaxSounds.DOG_WALK, new("Rex", "Dog", "Tired"), new("Ida", "Person", "Merry", CheerAnimation: "greet")),
        new("Any song", null, new("Pip", "Dog", "Merry"), new("Ben", "Person", "Merry"), new("Bea", "Dog", "Merry", CheerAnimation: "walk")),
    ];

    private static readonly AnimatorsLibrary s_library = new AnimatorsLibrary()
        .Add("Merry", new(ClipWithEvents(Cheer))).Add("Tired", new(ClipWithEvents("sit")));

    /// <summary>A clip that informs the <see cref="AnimationChildManagement"/> when it begins and ends.</summary>
    private static Clip ClipWithEvents(string name) => new(name) { Loops = true, Behaviours = [new AnimationStateInformer()] };

    private static void Show(World world)
    {
        world.Templates.Add("Theatre/Person", actor => BuildActor(actor, People.Of(Role.Client, 3), height: 1.3f));
        world.Templates.Add("Theatre/Dog", actor => BuildActor(actor, Pets.Of(PetKind.Dog, 4), height: 0.8f));
        world.Templates.Add("Theatre/Title", title =>
        {
            title.Add<Label>(text => text.Size = 30).Size(500, 40).At(new Vector2(0.5f, 1), new Vector2(0.5f, 1), 0, -40);
            title.Add<Title>();
        });
        CityEntries.Stage(world, 5, scene =>
        {
            var speaker = scene.Add<SoundSource>(source => source.Loudness = world.Sound.Music);
            var music = new MusicService(new MusicSettings(speaker, [world.Sound.Find(PaxSounds.SUNNY_STREET)!]));
            scene.Services = Services.Build(world, builder =>
            {
                builder.RegisterInstance<IMusicService>(music);
                builder.RegisterInstance(s_library);
            });
            scene.Lifetime.Register(scene.Services.Dispose);
            var stage = scene.AddChild("Stage");
            stage.Add(new Model(Sculptor.Make(s =>
            {
                s.CastsShadow = false;
                s.Cone(0, 0, 0, 2.5, 0, 0.06, Theme.Manila, sides: 24);
            })));
            var front = scene.AddChild("Front");
            front.Add<Canvas>();
            front.AddChild("Hand").Add<Picture>(air => air.Color = Color.White.Fade(0)).Fill()
                .Object.Add<RotateTargetByTouch>(rotation => rotation.Target = stage);
            var play = scene.Add<Fsm>(machine => machine.Graph = new Play(world, stage, new MonoController("Theatre/Title", front)));
            scene.Add(new Theatre(play, music));
            scene.Add(new PlayMusic());
        });
    }

    private static void BuildActor(SceneObject actor, Body body, float height)
    {
        actor.Add(new Figure(body));
        actor.Add<Animator>();
        var hat = actor.AddChild("Hat", new Vector3(0, height, 0));
        hat.Add(new Model(Sculptor.Make(s => s.Cone(0, 0, 0, 0.16, 0, 0.34, Theme.Good))));
        hat.ActiveSelf = false;
        actor.Add(new AnimationChildManagement
        {
            Children = new Dictionary<string, ChildSetup[]> { [Cheer] = [new("Hat", eAction.Enable, eAction.Disable)], ["sit"] = [] },
        });
        actor.Add<AnimatorChanger>();
        actor.Add<AnimationsChanger>();
        actor.Add<Actor>();
    }

    /// <summary>Applies the animations of a part to the actor who gets it.</summary>
    private sealed class Actor : View<Part>
    {
        protected override void Show(Part? part)
        {
            if (part is null) return;
            var animations = Object.Get<AnimationsChanger>()!;
            animations.RemoveOverride(Cheer);
            Object.Get<AnimatorChanger>()!.ChangeAnimator(part.Clips);
            if (part.CheerAnimation is { } animation) animations.ChangeNodeAnimation(Cheer, new Clip(animation) { Loops = true });
        }
    }

    private sealed class Title : View<Act>
    {
        protected override void Show(Act? act) => Object.Get<Label>()!.Text = act?.Id ?? "";
    }

    /// <summary>Plays all acts one after the other, and then starts again with the first.</summary>
    private sealed class Play : Graph
    {
        private readonly PooledByTypeController _actors;

        public Play(World world, SceneObject stage, MonoController title)
        {
            _actors = new(world, [.. ((string[])["Person", "Dog"]).Select(kind =>
                (kind, new PooledController(new(new ObjectPool($"Theatre/{kind}", stage.AddChild(kind))))))]);
            State("Overture", new PeopleWait(2, 2)).Then(s_acts[0].Id);
            foreach (var (i, act) in s_acts.Index())
            {
                StateAction song = act.Song is null
                    ? new PlayMusicPlaylist() : new PlaySong { song = world.Sound.Find(act.Song)!, loop = true };
                State(act.Id, song, new Do(() => Begin(act)), new PeopleWait(ActSeconds, ActSeconds)).Then(s_acts[(i + 1) % s_acts.Length].Id);
            }

            void Begin(Act act)
            {
                title.Show(act);
                _actors.FreeAll();
                foreach (var (i, part) in act.Parts.Index())
                {
                    var actor = _actors.Show(part.Kind, part)!.Object;
                    actor.LocalPosition = new Vector3((i - (act.Parts.Length - 1) / 2f) * 1.3f, 0.04f, 0);
                    actor.LocalRotation = Directions.Facing(Vector3.UnitZ);
                }
            }
        }
    }

    private sealed class Do(Action act) : StateAction
    {
        protected override void OnEnter()
        {
            act();
            Finish();
        }
    }

    private sealed class Theatre(Fsm play, IMusicService music) : Component, IFrame
    {
        protected override void OnFirstFrame()
        {
            play.Initialize();
            play.Enable();
        }

        public void OnFrame(float seconds)
        {
            play.Tick(seconds);
            music.Tick(seconds);
        }
    }
}

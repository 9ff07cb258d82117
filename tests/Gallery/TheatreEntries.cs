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
/// A stage that turns with the hand. Each act has its title, its song and its parts: whoever gets one comes from behind the scenes, and
/// goes back there to be somebody else in the next.
/// </summary>
[Entries]
public static class TheatreEntries
{
    private const string Cheer = "happy";
    private const float ActSeconds = 6;

    public static readonly Dictionary<string, Action<World>> All = new() { ["theatre"] = Show };

    private sealed record Act(string Id, string? Song, params Part[] Parts) : IModel { public string Id { get; set; } = Id; }

    /// <param name="Clips">What the whole set of clips is called.</param>
    /// <param name="Instead">What this one does where others cheer.</param>
    private sealed record Part(string Id, string Kind, string Clips, string? Instead = null) : IModel { public string Id { get; set; } = Id; }

    private static readonly Act[] s_acts =
    [
        new("The cats' waltz", PaxSounds.CATS_WALTZ,
            new("Mia", "Person", "Merry"), new("Max", "Dog", "Merry"), new("Tom", "Person", "Tired")),
        new("A dog's walk", PaxSounds.DOG_WALK, new("Rex", "Dog", "Tired"), new("Ida", "Person", "Merry", Instead: "greet")),
        new("Whatever comes", null, new("Pip", "Dog", "Merry"), new("Ben", "Person", "Merry"), new("Bea", "Dog", "Merry", Instead: "walk")),
    ];

    private static readonly AnimatorsLibrary s_library = new AnimatorsLibrary().Add("Merry", new(Told(Cheer))).Add("Tired", new(Told("sit")));

    private static Clip Told(string name) => new(name) { Loops = true, Behaviours = [new AnimationStateInformer()] };

    private static void Show(World world)
    {
        world.Templates.Add("Theatre/Person", player => Dress(player, People.Of(Role.Client, 3), height: 1.3f));
        world.Templates.Add("Theatre/Dog", player => Dress(player, Pets.Of(PetKind.Dog, 4), height: 0.8f));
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
                .Object.Add<RotateTargetByTouch>(hand => hand.Target = stage);
            var play = scene.Add<Fsm>(machine => machine.Graph = new Play(world, stage, new MonoController("Theatre/Title", front)));
            scene.Add(new Theatre(play, music));
            scene.Add(new PlayMusic());
        });
    }

    private static void Dress(SceneObject player, Body body, float height)
    {
        player.Add(new Figure(body));
        player.Add<Animator>();
        var hat = player.AddChild("Hat", new Vector3(0, height, 0));
        hat.Add(new Model(Sculptor.Make(s => s.Cone(0, 0, 0, 0.16, 0, 0.34, Theme.Good))));
        hat.ActiveSelf = false;
        player.Add(new AnimationChildManagement
        {
            Children = new Dictionary<string, ChildSetup[]> { [Cheer] = [new("Hat", eAction.Enable, eAction.Disable)], ["sit"] = [] },
        });
        player.Add<AnimatorChanger>();
        player.Add<AnimationsChanger>();
        player.Add<Player>();
    }

    private sealed class Player : View<Part>
    {
        protected override void Show(Part? part)
        {
            if (part is null) return;
            var own = Object.Get<AnimationsChanger>()!;
            own.RemoveOverride(Cheer);
            Object.Get<AnimatorChanger>()!.ChangeAnimator(part.Clips);
            if (part.Instead is { } other) own.ChangeNodeAnimation(Cheer, new Clip(other) { Loops = true });
        }
    }

    private sealed class Title : View<Act>
    {
        protected override void Show(Act? act) => Object.Get<Label>()!.Text = act?.Id ?? "";
    }

    /// <summary>Act after act, and again from the first.</summary>
    private sealed class Play : Graph
    {
        private readonly PooledByTypeController _troupe;

        public Play(World world, SceneObject stage, MonoController title)
        {
            _troupe = new(world, [.. ((string[])["Person", "Dog"]).Select(kind =>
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
                _troupe.FreeAll();
                foreach (var (i, part) in act.Parts.Index())
                {
                    var player = _troupe.Show(part.Kind, part)!.Object;
                    player.LocalPosition = new Vector3((i - (act.Parts.Length - 1) / 2f) * 1.3f, 0.04f, 0);
                    player.LocalRotation = Directions.Facing(Vector3.UnitZ);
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

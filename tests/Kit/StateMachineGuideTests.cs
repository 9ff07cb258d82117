/*
 * Plays conversations and tutorials whose steps are states of a graph, in the Game scene of a
 * played game. For a conversation, a template with a DialogFsm is registered first; then a
 * DialogFsmController loads it from its folder by name and starts it. For a tutorial, MakeGuide
 * ties a machine to a TutorialController, which the tests enable, skip or disable. The private
 * graphs are the scripts. What matters most is what is left behind at the end: the tap filter, the
 * pointing hand and the number of callbacks.
 */
using Autofac;
using Pax.Engine;
using Pax.Tests.Game.Start;
using Pax.Tests.Online;
using Torvane.Cameras;
using Torvane.Core;
using Torvane.Core.Tutorial;
using Torvane.Dialog.Fsm;
using Torvane.Dialog.Fsm.Actions;
using Torvane.FSM;
using Torvane.Online;
using Torvane.UI;
using TutorialController = Torvane.Core.Tutorial.TutorialController;

namespace Pax.Tests.Kit;

/// <summary>Conversations and tutorials that are state machines.</summary>
public sealed class StateMachineGuideTests : IDisposable
{
    private readonly PlayedGame _game = new PlayedGame().UntilPlaying();
    private readonly SceneObject _scene;

    /// <summary>
    /// The field initializer of _game has run before this body, so the game is already playing when
    /// its scene is looked up.
    /// </summary>
    public StateMachineGuideTests() => _scene = _game.World.Scenes.Find("Game")!;
    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_conversation_unlocks_taps_when_it_ends_or_is_interrupted()
    {
        var select = _scene.Services!.Resolve<ISelectService>();
        // The key is the controller's folderPath, a slash and the name given to LoadDialog, so the
        // two have to agree.
        _game.World.Templates.Add("Talks/HELLO", talk => talk.Add(new DialogFsm { Graph = new Hello() }));
        var talks = _scene.AddChild("Talks").Add<DialogFsmController>();
        talks.folderPath = "Talks";
        talks.prefix = "";
        talks.Initialize();
        var ends = 0;
        talks.DialogFinished += () => ends++;
        // An unknown name gives null instead of an exception, which is why the other calls use the
        // null-forgiving operator.
        Assert.Null(talks.LoadDialog("NOBODY_WROTE_IT"));
        talks.StartDialog(talks.LoadDialog("HELLO")!);

        // The filter is set to the popup's background once the message waits for a tap; pressing
        // earlier would do nothing for the conversation.
        _game.Until(() => select.ObjectNameFilter == DialogPopup.BackgroundButton);
        _game.World.Play(1);
        _game.Press(DialogPopup.BackgroundButton);
        _game.Press(DialogPopup.BackgroundButton);
        _game.Until(() => talks.CurrentFsm is null);
        Assert.Null(select.ObjectNameFilter);

        // An interrupted conversation leaves nothing locked either.
        talks.StartDialog("HELLO");
        _game.Until(() => select.ObjectNameFilter == DialogPopup.BackgroundButton);
        _game.World.Play(0.1);
        Assert.Equal(1, ends);
        // The machine is still in Say, so its Close state, which hides the hand and unlocks input
        // and camera, never runs in this round. The controller has to do that itself. The second
        // call must do nothing: ends goes from 1 to 2, not to 3.
        talks.FinishCurrentDialog();
        talks.FinishCurrentDialog();
        Assert.Equal((null, false, 2), (select.ObjectNameFilter, IsHandVisible, ends));
        Assert.True(_scene.Services!.Resolve<ICameraService>().WorldCamera.ListeningEvents);
        // The popup may still be closing after the conversation has ended, so the test waits until
        // it is gone before it starts the next one.
        _game.Until(() => !_scene.Services!.Resolve<IDialogService>().IsVisible);

        // Loading it again while it is running interrupts it, too.
        talks.StartDialog(talks.LoadDialog("HELLO")!);
        _game.Until(() => select.ObjectNameFilter == DialogPopup.BackgroundButton);
        // The result is ignored, because what counts is the side effect: the running conversation
        // ends, its lock is released and the callback comes for the third time.
        talks.LoadDialog("HELLO");
        Assert.Equal((null, null, 3), (talks.CurrentFsm, select.ObjectNameFilter, ends));
        _game.Until(() => !_scene.Services!.Resolve<IDialogService>().IsVisible);
    }

    /// <summary>A nested state machine ends the conversation each time.</summary>
    [Fact]
    public void A_repeated_conversation_starts_with_fresh_variables()
    {
        var select = _scene.Services!.Resolve<ISelectService>();
        _game.World.Templates.Add("Talks/LONG", talk => talk.Add(new DialogFsm { Graph = new Long(), folderPath = "Talks" }));
        _game.World.Templates.Add("Talks/LAST_WORDS", words => words.Add(new AsyncLoadedFsm { Graph = new LastWords() }));
        var talks = _scene.AddChild("Talks").Add<DialogFsmController>();
        talks.folderPath = "Talks";
        talks.Initialize();
        for (var time = 0; time < 2; time++)
        {
            var talk = talks.LoadDialog("LONG")!;
            Assert.Equal(0, talk.GetInt("told"));
            // This value would show up in the second round if the machine or its variables were
            // used again; there, too, the check above expects the 0 that the graph declares.
            talk.SetInt("told", 1);
            talks.StartDialog(talk);
            // The lock belongs to someone else, so the end of the conversation must leave it in
            // place. An unconditional unlock would turn the filter to null here.
            select.Lock("Somebody");
            _game.World.Play(0.5);
            Assert.Equal((null, "Somebody"), (talks.CurrentFsm, select.ObjectNameFilter));
        }
        Assert.Empty(_game.Problems);
    }

    private sealed class Long : Graph
    {
        public Long()
        {
            Variable("told", 0);
            State("More", new GoOn());
        }

        private sealed class GoOn : StateAction
        {
            /// <summary>
            /// The cast holds because DialogFsm is an AsyncLoadedFsm. The nested machine is found
            /// through the folderPath given with the template, and its FinishDialog has to end the
            /// outer conversation.
            /// </summary>
            protected override void OnEnter() => ((AsyncLoadedFsm)Machine).EnableSubFsm("LAST_WORDS");
        }
    }

    private sealed class LastWords : Graph { public LastWords() => State("End", new FinishDialog()); }

    [Fact]
    public void An_interrupted_tutorial_unlocks_taps_and_calls_back_once()
    {
        var (guide, machine) = MakeGuide("STRICT", new Strict());
        var ends = 0;
        guide.finishCallback = () => ends++;
        var input = _scene.Services!.Resolve<FilteredInputModule>();
        guide.Enable();
        // The machine is ticked by hand, so that the actions of its state have run before the
        // filter and the hand are checked.
        machine.Tick(0.1f);
        _game.World.Play(0.1);
        Assert.Equal(("OnlyThis", true), (input.clickableObject, IsHandVisible));
        guide.Disable();
        // The second call finds the guide already stopped and must not call back again, so ends
        // stays at 1.
        guide.Disable();
        Assert.Equal((null, false, 1), (input.clickableObject, IsHandVisible, ends));
    }

    [Fact]
    public void A_start_up_task_that_runs_a_tutorial_also_completes_when_the_tutorial_is_skipped_or_stopped()
    {
        var passedOver = Await(MakeGuide("PASSED_OVER", new Lessons()).Guide);
        // No time is played after skipping, so the task has to complete within this call.
        passedOver.tutorial.SkipTutorial();
        Assert.True(passedOver.IsCompleted);

        var stopped = Await(MakeGuide("STOPPED", new Strict()).Guide);
        // The stopping task isn't told which guide to stop; it has to find the running one by
        // itself.
        _scene.AddChild("Stop").Add<TaskStopAllTutorials>().WaitDependencies();
        Assert.Equal((true, false), (stopped.IsCompleted, stopped.tutorial.isRunning));

        // Starts a task for the guide and makes sure that it is waiting while the guide runs.
        // Without that check, a task that completes at once would pass both cases.
        TaskInitTutorial Await(TutorialController guide)
        {
            var task = _scene.AddChild("Start").Add<TaskInitTutorial>(made => made.tutorial = guide);
            task.WaitDependencies();
            _game.World.Play(0.1);
            Assert.Equal((false, true), (task.IsCompleted, guide.isRunning));
            return task;
        }
    }

    /// <summary>Actions for a character who isn't visible do nothing.</summary>
    [Fact]
    public void State_machine_actions_can_add_and_change_and_remove_the_characters_of_a_conversation()
    {
        _game.World.Templates.Add("Talks/PARTY", talk => talk.Add(new DialogFsm { Graph = new Party() }));
        var talks = _scene.AddChild("Talks").Add<DialogFsmController>();
        talks.folderPath = "Talks";
        talks.Initialize();
        talks.StartDialog(talks.LoadDialog("PARTY")!);
        _game.World.Play(1);
        var dialogs = _scene.Services!.Resolve<IDialogService>();
        var poppy = dialogs.GetActiveCharacterData("POPPY")!;
        // Each value is what the last action for it left: "wink" gave way to "surprised", and the
        // alignment moved to the centre.
        Assert.Equal(("surprised", true, eCharacterAlignment.Center), (poppy.expression, poppy.focus, poppy.alignment));
        // GUS was shown and hidden again, whereas MAGDA was never shown: giving her the focus must
        // neither create her nor log a problem.
        Assert.Equal((null, null), (dialogs.GetActiveCharacterData("GUS"), dialogs.GetActiveCharacterData("MAGDA")));
        Assert.Equal("gavel", _scene.Services!.Resolve<DialogPopup>().ExtraImage.Object.Get<Picture>()!.Image);
        Assert.Empty(_game.Problems);
    }

    private sealed class Party : Graph
    {
        /// <summary>
        /// All actions sit in one state and take effect in the order of the list, so a character
        /// has to be shown before an action can change it.
        /// </summary>
        public Party() => State("All",
            new ShowDialogCharacter { characterId = "POPPY", expression = "wink" },
            new ShowDialogCharacter { characterId = "GUS", alignment = eCharacterAlignment.Right },
            new ChangeDialogCharacterAlignment { characterId = "POPPY", alignment = eCharacterAlignment.Center },
            new ChangeDialogCharacterExpression { characterId = "POPPY", expression = "surprised" },
            new ChangeDialogCharacterFocus { characterId = "POPPY", focus = true },
            new ChangeDialogCharacterFocus { characterId = "MAGDA", focus = true },
            new HideDialogCharacter { characterId = "GUS", exitPoint = eCharacterAlignment.Right },
            new ShowDialogExtraImage { imageName = "gavel" }, new HideDialogExtraImage(), // An image that is still appearing isn't hidden.
            new ShowWorldPointerOverElement(), new HideWorldPointer());
    }

    /// <summary>
    /// Makes a tutorial whose machine sits on the same object as its controller. The services are
    /// filled in and the machine and id are set before Initialize, and the caller still has to call
    /// Enable.
    /// </summary>
    private (TutorialController Guide, Fsm Machine) MakeGuide(string id, Graph graph)
    {
        var thing = _scene.AddChild("Guide");
        var machine = thing.Add(new Fsm { Graph = graph });
        var guide = thing.Add<TutorialController>();
        _scene.Services!.Fill(guide);
        guide.fsm = machine;
        guide.tutorialId = id;
        machine.Initialize();
        return (guide, machine);
    }

    private bool IsHandVisible => _scene.Services!.Resolve<ScreenPointer>().IsVisible;

    /// <summary>
    /// Filters taps, shows the hand and then stays in its one state, as no transition leads out. It
    /// ends when someone skips or stops it.
    /// </summary>
    private sealed class Strict : Graph
    {
        public Strict() => State("Only", new FilterInput { clickableObject = "OnlyThis" },
            new ShowScreenPointerOverElement { ElementName = "LawyersButton" }, new Lessons.Step { tutorialStep = 1 });
    }

    [Fact]
    public void A_tutorial_starts_at_its_resumable_step_and_cannot_start_again_after_its_end()
    {
        var (guide, machine) = MakeGuide("TEST", new Lessons());
        var events = new SentEvents();
        // Fills the guide a second time, from a child container whose analytics provider is the
        // recording list, so that the events of this guide end up in the test.
        _scene.Services!.Child(services => services.RegisterInstance(events).As<IAnalyticsProvider>()).Fill(guide);
        var ends = 0;
        guide.finishCallback = () => ends++;
        var builder = new ContainerBuilder();
        builder.RegisterModule(new DITutorialControllersInstaller(guide));
        using var container = builder.Build();
        // The installer registers the guide under "tutorial_" followed by its tutorialId.
        Assert.Equal(guide, container.ResolveNamed<TutorialController>("tutorial_TEST"));
        Assert.True(guide.CanBeEnabled());

        guide.Enable();
        Assert.True(_scene.Services!.Resolve<UserModel>().isTutorialRunning);
        machine.Tick(0.1f);
        // First has no transition, so the machine can be here just because Enable resumed at the
        // state that holds a Step.
        Assert.Equal("Second", machine.CurrentState);
        _game.World.Play(0.1);
        Assert.True(IsHandVisible);
        // LEARNED leads to End, which stores the completed level and finishes the tutorial. All of
        // that happens within this call, as no time is played before the check.
        machine.SendEvent("LEARNED");
        Assert.Equal((1, false, false), (ends, guide.isRunning, _scene.Services!.Resolve<UserModel>().isTutorialRunning));
        // The graph itself tracks 2 and 3, so the earlier steps 0 and 1 have to be reported as
        // well, although the resumed run passed them over.
        Assert.Equal(["0", "1", "2", "3"], events.OfType<DesignEvent>().Select(step => step.Name));

        // This holds before and after the server's answers.
        for (var i = 0; i < 2; i++)
        {
            Assert.False(guide.CanBeEnabled());
            Assert.False(guide.SetProgress(5));
            // Gives the answers time to arrive, so the second round checks that they don't reopen
            // the tutorial.
            _game.World.Play(5);
        }
    }

    private sealed class Hello : Graph
    {
        /// <summary>
        /// Each action that takes time reports its end through an event, and the name of that event
        /// must match the one in On, or the machine would stay in its state. The path is Open,
        /// SHOWN, Say, READ, Close, GONE, End, so the conversation finishes after the popup has
        /// gone.
        /// </summary>
        public Hello()
        {
            var shown = new GraphEvent("SHOWN");
            var read = new GraphEvent("READ");
            var gone = new GraphEvent("GONE");
            State("Open", new ShowDialogPopup { finishedEvent = shown }).On("SHOWN", "Say");
            State("Say", new ShowDialogMessage { messageKey = "INTRO_WELCOME", messageSheet = "DIALOG", finishedEvent = read },
                new ShowScreenPointerOverElement { ElementName = "LawyersButton" }).On("READ", "Close");
            State("Close", new HideScreenPointer(),
                new HideDialogPopup { unlockInputOnExit = true, unlockCameraOnExit = true, finishEvent = gone })
                .On("GONE", "End");
            State("End", new FinishDialog());
        }
    }

    private sealed class Lessons : Graph
    {
        public Lessons()
        {
            State("First", new FilterInput(), new ShowWorldPointerOverZone { ZoneId = "RECEPTION" });
            State("Second", new ShowScreenPointerOverElement { ElementName = "LawyersButton" }, new Step { tutorialStep = 2 },
                new TrackTutorialStep { tutorialStep = 2 }).On("LEARNED", "End");
            State("End", new HideScreenPointer(), new TrackTutorialStep { tutorialStep = 3 },
                new SetTutorialProgress { progressLevel = TutorialController.COMPLETED_PROGRESS_LEVEL }, new FinishTutorial());
        }

        /// <summary>
        /// Declares itself resumable whatever progress is stored, so the state that holds it
        /// becomes the entry point of a started tutorial.
        /// </summary>
        internal sealed class Step : ResumableTutorialStep { public override bool ShouldResume() => true; }
    }
}

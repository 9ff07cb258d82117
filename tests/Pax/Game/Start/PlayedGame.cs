using System.Numerics;
using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Pax.Gallery;
using Pax.LocalServer;
using Torvane;
using Torvane.Core;
using Torvane.UI;

namespace Pax.Tests.Game.Start;

/// <summary>
/// The whole game without a window, played by a hand. Its server can be cut off; all guides count as done unless told otherwise.
/// What players never meet is played with the sample tables, and with one more module. Other tables are rows over the game's own.
/// </summary>
public sealed class PlayedGame : IDisposable
{
    // Hundreds of games start with the same tables, and no server changes them.
    private static readonly Lazy<StaticBundle> s_tables = new(() => StaticBundle.OfBuild(new WorldOptions().ContentFolder));
    private static readonly Lazy<StaticBundle> s_sampleTables = new(() => s_tables.Value.With(SampleTables.Read()));
    private readonly Line _line = new();

    public PlayedGame(
        string? folder = null, bool isServerCut = false, int width = 540, int height = 960, string[]? done = null, Module? more = null,
        bool isDevelopment = false, DateTime? startUtc = null, bool hasSampleTables = false, JObject? tables = null)
    {
        World = new World(new WorldOptions { DataFolder = folder, StartUtc = startUtc ?? new WorldOptions().StartUtc });
        World.Log.Line += (level, text) => { if (level != LogLevel.Info) Problems.Add(text); };
        World.Screen.Width = width;
        World.Screen.Height = height;
        IsServerCut = isServerCut;
        World.App.IsDevelopment = isDevelopment;
        World.WillStep += World.CatchUp;
        using var _ = World.Loop.Enter();
        var bundle = (hasSampleTables ? s_sampleTables : s_tables).Value;
        PaxGame.Start(World, key =>
        {
            _line.InnerHandler = new GameServer(World, key, tables is null ? bundle : bundle.With(tables));
            return _line;
        }, new DoneGuides(done ?? Enum.GetNames<eTutorial>()), more);
    }

    public World World { get; }

    /// <summary>The day begins with its present. Most tests play on as if it had been taken.</summary>
    public bool HasPresents { get; init; }
    public List<string> Problems { get; } = [];
    public bool IsServerCut { set => _line.IsCut = value; }

    /// <summary>It does what it is asked, but until this ends its answers are on their way.</summary>
    public bool IsServerSlow { set => _line.IsSlow = value; }
    public bool IsAnswerOnItsWay => _line.IsHolding;

    /// <summary>Whatever it asks for, this command is refused.</summary>
    public string? RefusedCommand { set => _line.RefusedCommand = value; }

    /// <summary>Another server says less, or something else: told which command it was, this changes what comes back.</summary>
    public Action<string, JObject>? ChangeAnswer { set => _line.ChangeAnswer = value; }
    public Services Services => World.Scenes.Find("Boot")!.Services!;
    public IEnumerable<string> OpenScenes => World.Scenes.Open.Select(scene => scene.Name);
    public bool IsPlaying => PaxGame.IsPlaying(World);
    private bool IsAwaited => World.Scenes.Find("Game")!.Services!.Resolve<AwayService>().Untaken is not null;

    public void Dispose() => World.Dispose();

    public bool Sees(string name) => World.Scenes.FindObject(name) is not null;
    public string Text(string path) => Find(path).Get<Label>()!.Text;

    /// <summary>It has begun and not ended, and isn't too soft.</summary>
    public bool Hears(string sound) => World.Sound.Playing.Any(voice => voice.Clip.Name == sound && voice.Loudness.Gain > 0.5f);

    private SceneObject Find(string name)
    {
        var found = World.Scenes.FindObject(name);
        Assert.True(found is not null, $"There is no {name} now. {string.Join(' ', Problems)}");
        return found;
    }

    public PlayedGame Until(Func<bool> isSo, float frame = 0.02f)
    {
        for (var count = 0; !isSo(); count++)
        {
            Assert.True(count < 3000, $"It never happened. {string.Join(' ', Problems)}");
            if (count > 1000) Thread.Sleep(1); // Another thread may be late.
            World.Step(frame);
        }
        return this;
    }

    /// <summary>Whoever sleeps for long begins the game anew.</summary>
    public PlayedGame UntilNewStart() => Until(() => Sees("SplashScreen"));

    /// <summary>Whoever was away for long is greeted first, and takes what was earned.</summary>
    public PlayedGame UntilPlaying()
    {
        Until(() => IsPlaying);
        if (IsAwaited)
        {
            UntilWelcome();
            while (Sees("WelcomeMenuClose")) Press("WelcomeMenuClose");
        }
        if (!HasPresents) RunningPractice.PutPresentsAside(World);
        return this;
    }

    /// <summary>The greeting is there, and nothing lies over it.</summary>
    public PlayedGame UntilWelcome() => Until(() => IsPlaying && Sees("WelcomeMenuClose") && !Sees("SplashScreen"));

    /// <summary>What other threads do takes real time, in which nobody lives on.</summary>
    public void WaitFor(Func<bool> isSo)
    {
        for (var frame = 0; !isSo(); frame++)
        {
            Assert.True(frame < 20_000, $"It never happened. {string.Join(' ', Problems)}");
            Thread.Sleep(1);
            World.Step(0.0001f);
        }
    }

    /// <summary>The server has written it down.</summary>
    public void WaitForAccount(string text) => WaitFor(() => SavedAccount.Read(World.Options.DataFolder!).Contains(text));

    /// <summary>To the disk, as when the player leaves.</summary>
    public void Save()
    {
        Task<bool> saving = null!;
        World.Loop.Start(() => saving = World.Scenes.Find("Game")!.Services!.Resolve<ISaveService>().Save(isForced: true));
        WaitFor(() => saving.IsCompleted);
        Assert.True(saving.Result);
    }

    /// <summary>Presses a button in its middle.</summary>
    public void Press(string button, double thenSeconds = 0.6)
    {
        var area = Find(button).Area!;
        Tap(area.ToScreen(area.Rect.Center), thenSeconds);
    }

    /// <summary>Chooses furniture in an open folder by what it is, since its place changes when others come.</summary>
    public void Press(Func<ZoneImprovementWidget, bool> isMeant) =>
        Press(World.Scenes.FindAll<ZoneImprovementWidget>().Find(piece => isMeant(piece))!.Object.Name);

    /// <summary>As people do: the button is down for a tenth of a second, and the hand trembles.</summary>
    public void Tap(Vector2 pixel, double thenSeconds = 0.6)
    {
        World.Input.Move(pixel);
        World.Step(0.02f);
        World.Input.Press();
        for (var frame = 0; frame < 5; frame++)
        {
            World.Step(0.02f);
            World.Input.Move(pixel + new Vector2(frame % 3 - 1, frame % 2));
        }
        World.Input.Release();
        World.Play(thenSeconds);
    }

    /// <summary>From one pixel to another, in a few frames.</summary>
    public void Drag(Vector2 from, Vector2 to)
    {
        const int steps = 4;
        World.Input.Move(from);
        World.Step(0.02f);
        World.Input.Press();
        for (var step = 0; step <= steps; step++)
        {
            World.Input.Move(Vector2.Lerp(from, to, (float)step / steps));
            World.Step(0.02f);
        }
        World.Input.Release();
        World.Step(0.02f);
    }

    public void Press(Key key)
    {
        World.Input.Press(key);
        World.Play(0.6);
    }

    private sealed class Line : DelegatingHandler
    {
        private TaskCompletionSource? _delay;
        private volatile TaskCompletionSource? _held;

        public bool IsCut { get; set; }
        public string? RefusedCommand { get; set; }
        public Action<string, JObject>? ChangeAnswer { get; set; }

        /// <summary>An answer waits for the present delay to end.</summary>
        public bool IsHolding => _held is { } held && held == _delay;

        public bool IsSlow
        {
            set
            {
                // What follows an answer is done here and now: another thread would need real time, in which the game plays on.
                var context = SynchronizationContext.Current;
                SynchronizationContext.SetSynchronizationContext(null);
                _delay?.SetResult();
                SynchronizationContext.SetSynchronizationContext(context);
                _delay = value ? new() : null;
            }
        }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            if (IsCut) throw new HttpRequestException("Nobody there");
            if (RefusedCommand is { } refused && request.RequestUri!.AbsolutePath.EndsWith(refused))
                return new HttpResponseMessage { Content = new StringContent("""{"result":2,"errorCode":28399}""") };
            var answer = await base.SendAsync(request, cancellation).ConfigureAwait(false);
            if (ChangeAnswer is { } change && request.Method == HttpMethod.Post)
            {
                var whole = JObject.Parse(await answer.Content.ReadAsStringAsync(cancellation).ConfigureAwait(false));
                change(request.RequestUri!.AbsolutePath.Split(".php/")[^1], whole);
                answer.Content = new StringContent(whole.ToString());
            }

            // Copies of the save come when a worker is done with them: held up, one would keep back what a test waits for.
            if (_delay is { } delay && !request.RequestUri!.AbsolutePath.Contains("/Save/"))
                await (_held = delay).Task.WaitAsync(cancellation).ConfigureAwait(false);
            return answer;
        }
    }
}

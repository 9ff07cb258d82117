using Torvane.Online;

namespace Pax.Tests.Online;

public sealed class DownloadTests
{
    [Fact]
    public void Downloads_fail_after_30_seconds_without_data_but_server_calls_after_30_seconds_in_all()
    {
        var server = new DrippingServer();
        using var game = new Game(_ => server);
        var ends = new List<string>();
        Download();
        for (var part = 0; part < 4; part++)
        {
            game.World.Play(25, frame: 0.1f);
            server.Send("drip");
        }
        server.Send("");
        game.World.Play(1);
        Assert.Equal((1, "dripdripdripdrip"), (server.Requests, ends.TakeAll()));

        Download();
        server.Send("drip");
        game.World.Play(29, frame: 0.1f);
        Assert.Equal(2, server.Requests);
        game.World.Play(62, frame: 0.1f);
        Assert.Equal((4, "failed 0", 3), (server.Requests, ends.TakeAll(), game.Errors.Count));

        game.Create<CallEcho>().Call(null, call => ends.Add($"failed {call.errorCode}"));
        for (var second = 0; second < 100; second++)
        {
            game.World.Play(1, frame: 0.1f);
            server.Send(" ");
        }
        Assert.Equal((7, "failed 4"), (server.Requests, ends.TakeAll()));

        void Download() => game.Services.Resolve<GenericDownloader>().DownloadText(
            "https://example.org/tables", 3, ends.Add, status => ends.Add($"failed {status}"));
    }

    /// <summary>A server that sends its answer in parts, when the test says so. An empty part ends the answer.</summary>
    private sealed class DrippingServer : HttpMessageHandler
    {
        private Drops _drops = new();

        public int Requests { get; private set; }

        public void Send(string text)
        {
            // Without a synchronisation context, code that waits for the data runs at once, on this thread.
            var context = SynchronizationContext.Current;
            SynchronizationContext.SetSynchronizationContext(null);
            _drops.Add(System.Text.Encoding.UTF8.GetBytes(text));
            SynchronizationContext.SetSynchronizationContext(context);
        }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            Requests++;
            return Task.FromResult(new HttpResponseMessage { Content = new StreamContent(_drops = new()) });
        }
    }

    private sealed class Drops : MemoryStream
    {
        private TaskCompletionSource<byte[]> _next = new();

        public void Add(byte[] drop)
        {
            var waiting = _next;
            _next = new();
            waiting.TrySetResult(drop);
        }

        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellation)
        {
            var drop = await _next.Task.WaitAsync(cancellation).ConfigureAwait(false);
            drop.CopyTo(buffer);
            return drop.Length;
        }
    }
}

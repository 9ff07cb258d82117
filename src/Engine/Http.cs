namespace Pax.Engine;

/// <summary>What a server answered, whatever its status. With status 0 nothing came back, and the text says why.</summary>
public readonly record struct HttpAnswer(int Status, string Text)
{
    public bool HasResponse => Status != 0;
}

/// <summary>
/// Sends texts to servers and brings back theirs. A routine looks each frame whether the answer is there. A server inside the
/// process answers at once, without a thread.
/// </summary>
public sealed class Http(World world, HttpMessageHandler server) : IDisposable
{
    // Only the world's clock limits the time, so that a stepped test need not wait.
    private readonly HttpClient _client = new(server) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Under way until it is done, or disposed by whoever no longer cares.</summary>
    public sealed class Transfer : IDisposable
    {
        private readonly Clock _clock;
        private readonly double _seconds;
        private readonly bool _isLong;
        private double _limit;
        private readonly Task<HttpAnswer> _answer;
        private readonly CancellationTokenSource _end = new();
        private long _received, _length;

        internal Transfer(Clock clock, double seconds, bool isLong, Func<Transfer, CancellationToken, Task<HttpAnswer>> send)
        {
            _clock = clock;
            _seconds = seconds;
            _isLong = isLong;
            _limit = clock.RealTime + seconds;
            _answer = send(this, _end.Token);
        }

        /// <summary>Of the answer's bytes.</summary>
        public long Received => Volatile.Read(ref _received);

        /// <summary>From 0 to 1; 0 as long as nobody knows how long the answer is.</summary>
        public float Progress => Volatile.Read(ref _length) is > 0 and var length ? Math.Min(1, (float)Received / length) : 0;

        public bool IsDone => _answer.IsCompleted || _clock.RealTime >= Volatile.Read(ref _limit);
        public HttpAnswer Answer => _answer.IsCompleted ? _answer.Result : new HttpAnswer(0, "No answer in time");
        public void Dispose() => _end.Cancel();

        internal async Task<string> Read(HttpContent content, CancellationToken end)
        {
            Volatile.Write(ref _length, content.Headers.ContentLength ?? 0);
            using var text = new MemoryStream();
            using var stream = await content.ReadAsStreamAsync(end).ConfigureAwait(false);
            var part = new byte[16384];
            while (await stream.ReadAsync(part, end).ConfigureAwait(false) is > 0 and var count)
            {
                text.Write(part, 0, count);
                Volatile.Write(ref _received, text.Length);
                if (_isLong) Volatile.Write(ref _limit, _clock.RealTime + _seconds);
            }
            text.Position = 0;
            using var reader = new StreamReader(text);
            return reader.ReadToEnd();
        }
    }

    public Transfer Get(string address, double seconds = 30) => Send(HttpMethod.Get, address, null, seconds);

    /// <summary>For what is long: it may take its time on a slow line, as long as not all of these seconds pass without a byte.</summary>
    public Transfer Download(string address, double seconds = 30) => Send(HttpMethod.Get, address, null, seconds, isLong: true);

    public Transfer Post(string address, IEnumerable<KeyValuePair<string, string>> form, double seconds = 30) =>
        Send(HttpMethod.Post, address, new FormUrlEncodedContent(form), seconds);

    public void Dispose() => _client.Dispose();

    private Transfer Send(HttpMethod method, string address, HttpContent? content, double seconds, bool isLong = false) =>
        new(world.Clock, seconds, isLong, (transfer, end) => Exchange(transfer, method, address, content, end));

    private async Task<HttpAnswer> Exchange(
        Transfer transfer, HttpMethod method, string address, HttpContent? content, CancellationToken end)
    {
        try
        {
            using var request = new HttpRequestMessage(method, address) { Content = content };
            using var response = await _client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, end).ConfigureAwait(false);
            return new HttpAnswer((int)response.StatusCode, await transfer.Read(response.Content, end).ConfigureAwait(false));
        }
        catch (Exception exception) { return new HttpAnswer(0, exception.Message); }
    }
}

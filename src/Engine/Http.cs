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
        private readonly double _limit;
        private readonly Task<HttpAnswer> _answer;
        private readonly CancellationTokenSource _end = new();

        internal Transfer(Clock clock, double seconds, Func<CancellationToken, Task<HttpAnswer>> send)
        {
            (_clock, _limit) = (clock, clock.RealTime + seconds);
            _answer = send(_end.Token);
        }

        public bool IsDone => _answer.IsCompleted || _clock.RealTime >= _limit;
        public HttpAnswer Answer => _answer.IsCompleted ? _answer.Result : new HttpAnswer(0, "No answer in time");
        public void Dispose() => _end.Cancel();
    }

    public Transfer Get(string address, double seconds = 30) => Send(HttpMethod.Get, address, null, seconds);

    public Transfer Post(string address, IEnumerable<KeyValuePair<string, string>> form, double seconds = 30) =>
        Send(HttpMethod.Post, address, new FormUrlEncodedContent(form), seconds);

    public void Dispose() => _client.Dispose();

    private Transfer Send(HttpMethod method, string address, HttpContent? content, double seconds) =>
        new(world.Clock, seconds, end => Exchange(method, address, content, end));

    private async Task<HttpAnswer> Exchange(HttpMethod method, string address, HttpContent? content, CancellationToken end)
    {
        try
        {
            using var request = new HttpRequestMessage(method, address) { Content = content };
            using var response = await _client.SendAsync(request, end).ConfigureAwait(false);
            return new HttpAnswer((int)response.StatusCode, await response.Content.ReadAsStringAsync(end).ConfigureAwait(false));
        }
        catch (Exception exception) { return new HttpAnswer(0, exception.Message); }
    }
}

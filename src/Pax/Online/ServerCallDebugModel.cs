using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Online;

/// <param name="call">What was sent, and what came back: without anything that opens an account or names a person.</param>
/// <param name="response_code">The status of the page; 0 when nobody answered.</param>
public sealed record ServerCallDebugEntry(
    string url, string route, DateTime time, string call, string response, int response_code, int resultCode, int errorCode)
{
    public string Summary { get; } =
        route + (resultCode == ErrorCodes.ResultOK ? "" : $": {ErrorCodesInverse.GetStringFromCode(errorCode, $"{errorCode}")}");
}

/// <summary>For developers: the latest calls to the server, and how they ended.</summary>
public sealed class ServerCallDebugModel(World world, CoreServerSettings settings)
{
    private const int MostCalls = 50;

    private readonly Queue<ServerCallDebugEntry> _calls = [];

    /// <summary>The oldest first. Players' games keep none.</summary>
    public IReadOnlyCollection<ServerCallDebugEntry> calls => _calls;

    public void Clear() => _calls.Clear();

    /// <summary>Once it was answered, or given up.</summary>
    internal void Note(CallBase call, string url, HttpAnswer answer)
    {
        if (!settings.IsDevelopment) return;
        world.Log.Info($"#networking# {url} result {call.result}, error {call.errorCode}");
        if (_calls.Count == MostCalls) _calls.Dequeue();
        _calls.Enqueue(new(url, call.command, world.Clock.UtcNow, JsonConvert.SerializeObject(call.ParametersToReport()),
            CallReports.ReplyToReport(answer.Text), answer.Status, call.result, call.errorCode));
    }
}

using Pax.Engine;
using torvane.json;
using Torvane.Frameworks.Assertion;
using Torvane.Kernel;

namespace Torvane.Online;

/// <summary>Tells analytics when a call to the server starts, and how it ends.</summary>
public sealed class WebCallJsonEngineEventsHandler(IMessageBusGlobalSubscriber messageBus, IAnalyticsProvider analytics,
    IJsonSystem json, IAssertionSystem assertion) : IInitializable, IDisposable
{
    public void Initialize()
    {
        messageBus.SubscribeToGlobalBus<CallStartedEvent>(OnCallStarted);
        messageBus.SubscribeToGlobalBus<CallSuccessEvent>(OnCallSuccess);
        messageBus.SubscribeToGlobalBus<CallServerErrorEvent>(OnCallServerError);
        messageBus.SubscribeToGlobalBus<CallClientErrorEvent>(OnCallClientError);
        messageBus.SubscribeToGlobalBus<CallProxyErrorEvent>(OnCallProxyError);
    }

    public void Dispose()
    {
        messageBus.UnSubscribeFromGlobalBus<CallStartedEvent>(OnCallStarted);
        messageBus.UnSubscribeFromGlobalBus<CallSuccessEvent>(OnCallSuccess);
        messageBus.UnSubscribeFromGlobalBus<CallServerErrorEvent>(OnCallServerError);
        messageBus.UnSubscribeFromGlobalBus<CallClientErrorEvent>(OnCallClientError);
        messageBus.UnSubscribeFromGlobalBus<CallProxyErrorEvent>(OnCallProxyError);
    }

    private void OnCallStarted(CallStartedEvent started) =>
        SendCallEvent(NameOf(started.Call), "Sent", json.SerializeObject(started.Call.ParametersToReport()), "Started");

    private void OnCallSuccess(CallSuccessEvent success) =>
        SendCallEvent(NameOf(success.Call), "Received", CallReports.ReplyToReport(success.Reply), "Success");

    private void OnCallClientError(CallClientErrorEvent error)
    {
        var reply = CallReports.ReplyToReport(error.Reply);
        analytics.SendEvent(new ErrorEvent($"CLIENT_ERROR_{error.Call.command}", ErrorEvent.ESeverity.Critical,
            $"Client failed to process reply for call {error.Call.command}.\n" +
            $"Exception:{error.Exception.Message}\nStack Trace:\n{error.Exception.StackTrace}\nReply:\n{reply}"));
        SendCallEvent(NameOf(error.Call), "Received", reply, "Client Critical Failure");
    }

    private void OnCallServerError(CallServerErrorEvent error)
    {
        if (WebCallJsonEngine.IsSilent(error.ErrorCode) || IsAboutPlatformLink(error.ErrorCode)) return;
        ReportError(error.ErrorCode, $"Server call {error.Call.command} failed with error {error.ErrorId}.");
        SendCallEvent(ErrorCodesInverse.GetStringFromCode(error.ErrorCode, "Unknown"), "Received", CallReports.ReplyToReport(error.Reply),
            "Server Failure", NameOf(error.Call));
    }

    private void OnCallProxyError(CallProxyErrorEvent error)
    {
        ReportError(error.ErrorCode, $"Server call {error.Call.command} failed due to proxy or ISP error.");
        SendCallEvent(error.ErrorId, "Received", error.Reply, "Proxy Error", NameOf(error.Call));
    }

    /// <summary>
    /// Whether the error concerns the link to a platform account. That isn't reported, since a missing link is normal: the game then makes it.
    /// </summary>
    private static bool IsAboutPlatformLink(int code) =>
        code is >= ErrorCodes.SocialNetworkLinkNone and <= ErrorCodes.SocialNetworkLinkDoesNotExist;

    private void ReportError(int errorCode, string message) => assertion.IsEqual(0, errorCode, message, EErrorMode.OnFalse);

    private void SendCallEvent(string name, string what, string text, params string[] outcome) =>
        analytics.SendEvent(
            new DesignEvent(name, new Dictionary<string, string> { [what] = text }, ["Server", "Calls", .. outcome]));

    /// <summary>Returns the call's name for analytics: the command "/Spin/Launch" becomes SPIN_LAUNCH.</summary>
    private static string NameOf(CallBase call)
    {
        var name = call.command.Replace('/', '_').ToUpperInvariant();
        return name.StartsWith('_') ? name[1..] : name;
    }
}

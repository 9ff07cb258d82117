using Torvane.Messaging;

namespace Torvane.Online;

/// <summary>Sent before each attempt to send a call.</summary>
public sealed record CallStartedEvent(CallBase Call) : IMessageBusEvent;

/// <summary>
/// Sent when a call has succeeded, or has failed with a code that isn't reported as an error, see <see cref="WebCallJsonEngine.IsSilent"/>.
/// </summary>
public sealed record CallSuccessEvent(CallBase Call, string Reply) : IMessageBusEvent;

/// <summary>Sent when the server has answered a call with an error, or no usable answer came.</summary>
public sealed record CallServerErrorEvent(CallBase Call, int ErrorCode, string Reply) : IMessageBusEvent
{
    public string ErrorId => $"{ErrorCode}";
}

/// <summary>Sent when the game couldn't read the reply to a call, or the call's callback has thrown an exception.</summary>
public sealed record CallClientErrorEvent(Exception Exception, CallBase Call, string Reply) : IMessageBusEvent;

/// <summary>
/// Sent when an HTML page came in place of the server's reply, as a proxy or an internet provider sends it when it blocks a connection.
/// </summary>
public sealed record CallProxyErrorEvent(CallBase Call) : IMessageBusEvent
{
    public string ErrorId => "PROXY_ERROR";
    public int ErrorCode => ErrorCodes.ConnectionError;
    public string Reply => "Your ISP or proxy is blocking the connection to the game servers.";
}

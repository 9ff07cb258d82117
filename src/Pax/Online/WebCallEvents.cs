using Torvane.Messaging;

namespace Torvane.Online;

public sealed record CallStartedEvent(CallBase Call) : IMessageBusEvent;

/// <summary>Also for a refusal that is no error, as "nothing to claim".</summary>
public sealed record CallSuccessEvent(CallBase Call, string Reply) : IMessageBusEvent;

public sealed record CallServerErrorEvent(CallBase Call, int ErrorCode, string Reply) : IMessageBusEvent
{
    public string ErrorId => $"{ErrorCode}";
}

/// <summary>The reply could not be read, or whoever was called back failed.</summary>
public sealed record CallClientErrorEvent(Exception Exception, CallBase Call, string Reply) : IMessageBusEvent;

/// <summary>A page for people came instead of a reply.</summary>
public sealed record CallProxyErrorEvent(CallBase Call) : IMessageBusEvent
{
    public string ErrorId => "PROXY_ERROR";
    public int ErrorCode => ErrorCodes.ConnectionError;
    public string Reply => "Your ISP or proxy is blocking the connection to the game servers.";
}

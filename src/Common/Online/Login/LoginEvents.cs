using Torvane.Messaging;

namespace Torvane.Online;

public readonly record struct LoginOkEvent : IMessageBusEvent;
public readonly record struct LoginErrorEvent(int result, int errorCode) : IMessageBusEvent;

/// <summary>Sent when the player has been registered or logged in, and his account and the game's tables are loaded.</summary>
public readonly record struct EventUserLoaded : IMessageBusEvent;

/// <summary>Asks for a restart of the game, since its session on the server has ended or its data differs from the server's.</summary>
public readonly record struct SyncErrorEvent(int ErrorCode) : IMessageBusEvent;

/// <summary>Asks <see cref="PushMessagingController"/> to send the device's token for push messages to the server.</summary>
public sealed record EventRequestToken : IMessageBusEvent;

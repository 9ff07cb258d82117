using Torvane.Messaging;

namespace Torvane.Online;

public readonly record struct LoginOkEvent : IMessageBusEvent;
public readonly record struct LoginErrorEvent(int result, int errorCode) : IMessageBusEvent;

/// <summary>The player's account and records are there.</summary>
public readonly record struct EventUserLoaded : IMessageBusEvent;

/// <summary>The game and the server no longer agree: the game starts anew.</summary>
public readonly record struct SyncErrorEvent(int ErrorCode) : IMessageBusEvent;

/// <summary>Whoever sends notifications is asked for the device's token again.</summary>
public sealed record EventRequestToken : IMessageBusEvent;

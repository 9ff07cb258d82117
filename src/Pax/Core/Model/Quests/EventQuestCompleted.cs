using Torvane.Messaging;

namespace Torvane.Core;

/// <summary>A goal that the server keeps has just been reached. Nobody in this game listens.</summary>
public sealed record EventQuestCompleted(string IdQuestCompleted) : IMessageBusEvent;

using Torvane.Messaging;

namespace Torvane.Core;

/// <summary>Of goals that the server keeps. Nobody in this game listens.</summary>
public sealed record EventQuestCompleted(string IdQuestCompleted) : IMessageBusEvent;

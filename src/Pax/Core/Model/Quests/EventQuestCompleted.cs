using Torvane.Messaging;

namespace Torvane.Core;

public sealed record EventQuestCompleted(string IdQuestCompleted) : IMessageBusEvent;

using Torvane.Messaging;

namespace Torvane.Core;

/// <summary>Sent when a quest on the server becomes complete. See <see cref="QuestDynamicModel.InitSubscriptions"/>.</summary>
public sealed record EventQuestCompleted(string IdQuestCompleted) : IMessageBusEvent;

using Torvane.Messaging;

namespace Torvane.Core;

/// <summary>Sent when a quest of the player becomes complete, if <see cref="QuestDynamicModel.InitSubscriptions"/> was called for it.</summary>
public sealed record EventQuestCompleted(string IdQuestCompleted) : IMessageBusEvent;

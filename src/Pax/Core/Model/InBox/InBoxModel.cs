using Newtonsoft.Json;
using R3;

namespace Torvane.Core;

public class InBoxModel
{
    private readonly ReactiveProperty<int> _messageCount = new();

    public int last_refresh;
    public Dictionary<string, Message> messages = [];

    public int message_count { get => _messageCount.Value; set => _messageCount.Value = value; }

    public IDisposable SubscribeToClaimed(Action<int> onCount) => _messageCount.Subscribe(onCount);
}

public enum MessageType { NONE, MESSAGE, REWARDS, GACHA, FRIEND_REQUEST, MESSAGE_FROM }

public class Message
{
    public string? id;
    public string? from;
    public string? type;
    public TextType? title;
    public int expiration;
    public BodyType? body;
    public string? gacha;
}

/// <summary>A text by key, or one that the server already wrote in several languages.</summary>
public class TextType
{
    public bool translate;
    public string? key;
    public Dictionary<string, string> translations = [];
}

public class BodyType
{
    public TextType? text;
    public GachaPrizesModel[]? loot;
    public Dictionary<string, string> extra = [];
}

using Pax.Engine;
using R3;

namespace Torvane.Core;

public class InBoxModel
{
    private readonly ReactiveProperty<int> _messageCount = new();

    public int last_refresh;
    public readonly Dictionary<string, Message> messages = [];

    public int message_count { get => _messageCount.Value; set => _messageCount.Value = value; }

    /// <summary>Calls <paramref name="onCount"/> with the number of messages, at once and after each change.</summary>
    public IDisposable SubscribeToClaimed(Action<int> onCount) => _messageCount.Subscribe(onCount);
}

public enum MessageType { NONE, MESSAGE, REWARDS, GACHA, FRIEND_REQUEST, MESSAGE_FROM }

public class Message
{
    public string id = null!;
    public string? from;
    public string? type;
    public TextType? title;
    public int expiration;
    public BodyType? body;
    public string? gacha;

    public new MessageType GetType() =>
        Enum.TryParse<MessageType>(type, ignoreCase: true, out var known) ? known : MessageType.NONE;
}

/// <summary>A text of a message: either the key of a text of the game, or the text itself in several languages.</summary>
public class TextType
{
    public bool translate;
    public string? key;
    public readonly Dictionary<string, string> translations = [];

    /// <summary>
    /// Returns the text in the player's language. If the message brings its own translations, English is the fallback. Otherwise the key selects a
    /// text of the game: it can name a sheet, as in "SHEET/KEY"; without one, the sheet is MESSAGES.
    /// </summary>
    public string GetText(ITexts texts, Log log)
    {
        var bringsItsTranslations = !translate;
        if (bringsItsTranslations) return translations.GetValueOrDefault(texts.Language) ?? translations.GetValueOrDefault("EN", "");
        if (string.IsNullOrEmpty(key))
        {
            log.Error("#InBox# The translation key of the title is empty or null, but the 'translate' field is set to true.");
            return "";
        }
        return key.Split('/') is [var sheet, var name, ..] ? texts.Get(name, sheet) : texts.Get(key, "MESSAGES");
    }
}

public class BodyType
{
    public TextType? text;
    public GachaPrizesModel[]? loot;
    public readonly Dictionary<string, string> extra = [];
}

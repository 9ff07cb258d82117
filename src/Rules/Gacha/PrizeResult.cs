using System.Text;

namespace torvane.gacha;

/// <summary>A prize that the player has won, with the range of its quantity.</summary>
public sealed class PrizeResult
{
    public string? type;
    public int value;
    public bool highlight;
    public string json;
    public int max;
    public int min;

    public PrizeResult(PrizeChest row, Category category)
    {
        var prize = category.GetRandomPrize();
        type = prize.type;
        json = prize.json;
        if (json.StartsWith('%'))
        {
            var choices = json[1..].Split(',');
            json = choices[category.Random.Below(choices.Length)];
        }
        highlight = row.highlight;
        value = row.GetFinalQuantity();
        min = row.GetMin();
        max = row.GetMax();
    }

    public bool IsLike(PrizeResult other) => type == other.type && json == other.json;

    public string ToJson() =>
        $"{{\"min\":{min},\"max\":{max},\"json\":{Quote(json)},\"highlight\":{(highlight ? "true" : "false")},"
        + $"\"value\":{value},\"type\":{Quote(type)}}}";

    private static string Quote(string? text)
    {
        if (text is null) return "null";

        var quoted = new StringBuilder("\"");
        foreach (var sign in text)
            quoted.Append(sign switch
            {
                '"' => "\\\"",
                '\\' => "\\\\",
                '\n' => "\\n",
                '\r' => "\\r",
                '\t' => "\\t",
                '\b' => "\\b",
                '\f' => "\\f",
                < ' ' => $"\\u{(int)sign:x4}",
                _ => sign.ToString(),
            });
        return quoted.Append('"').ToString();
    }
}

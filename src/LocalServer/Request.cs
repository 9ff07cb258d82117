using System.Globalization;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Pax.LocalServer;

/// <summary>Answers what a reply carries besides its result. What it changes in the account stays unless it refuses.</summary>
internal delegate JObject Command(Request request);

internal sealed class Request(World world, Accounts accounts, JObject tables, JObject parameters)
{
    public World World => world;

    public Accounts Accounts => accounts;

    /// <summary>The designers' data, by table and id.</summary>
    public JObject Tables => tables;

    /// <summary>Empty when the data has no such table.</summary>
    public JObject Table(string name) => tables[name] as JObject ?? [];

    /// <summary>Of the player whose session it is, whatever ids the parameters name.</summary>
    public Account Account { get; set; } = null!;

    /// <summary>Seconds since 1970.</summary>
    public int Now => (int)(world.Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    public string? Optional(string name) =>
        parameters[name] is JValue { Value: { } value } ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;

    public string Text(string name) => Optional(name) ?? throw new Refusal(Refusal.BadParameters);

    /// <summary>A whole number, which may come as a text.</summary>
    public int Number(string name) => int.TryParse(Text(name), CultureInfo.InvariantCulture, out var number)
        ? number : throw new Refusal(Refusal.BadParameters);

    public JObject? Object(string name) => parameters[name] as JObject;

    public string[] Texts(string name) =>
        parameters[name] is JArray texts ? [.. texts.Select(text => (string?)text ?? "")] : throw new Refusal(Refusal.BadParameters);

    public bool Flag(string name) => parameters[name] is JValue { Value: true };
}

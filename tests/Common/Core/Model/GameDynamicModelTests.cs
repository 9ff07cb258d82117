using Pax.Engine;
using torvane.json;
using Torvane.Core;

namespace Pax.Tests.Core.Model;

public sealed class GameDynamicModelTests : IDisposable
{
    private sealed class OwnSale : SaleDynamicModel { public string banner = ""; }

    /// <summary>The model of a game that extends the core's, with its own class for sales and its own dictionary.</summary>
    private sealed class OwnModel(World world, IJsonSystem json) : GameDynamicModel<OwnSale>(world, json)
    {
        public Dictionary<string, int> medals = [];
    }

    private readonly World _world = new();
    private readonly List<string> _errors = [];
    private readonly JsonSystem _json = new();
    private readonly OwnModel _data;

    public GameDynamicModelTests()
    {
        _world.Log.Line += (level, text) => _errors.Add(text);
        _data = new OwnModel(_world, _json);
    }

    public void Dispose() => _world.Dispose();

    private void Reply(string dynamicData) => _json.PopulateObject(dynamicData, _data);

    [Fact]
    public void A_reply_of_the_server_changes_existing_records_in_place_and_adds_new_ones()
    {
        Reply("""
            {"quests":{"q":{"id":"q","template_id":"MAIN_01","start_time":5,"progress":[1,2]},"r":{"id":"r"}},"medals":{"gold":1}}
            """);
        var quest = _data.GetQuest("q")!;
        var seen = new List<bool>();
        using var subscription = quest.SubscribeToCompletion(seen.Add);

        Reply("""{"quests":{"s":{"id":"s"},"q":{"progress":[3],"is_completed":true}}}""");

        Assert.Same(quest, _data.GetQuest("q"));
        Assert.Equal([false, true], seen);
        Assert.Equal(["q", "r", "s"], _data.Quests);
        Assert.Equal(("MAIN_01", 0), (quest.template_id, quest.start_time));
        Assert.Equal([3], quest.progress!);
        Assert.Equal(1, _data.medals["gold"]);
    }

    [Fact]
    public void A_server_reply_that_contains_sales_replaces_all_previous_sales()
    {
        Reply("""{"sales":{"a":{"id":"a","banner":"sun"},"b":{"id":"b"}}}""");
        Assert.Equal("sun", Assert.IsType<OwnSale>(_data.GetSale("a")).banner);

        Reply("{}");
        Assert.Equal(["a", "b"], _data.Sales);

        Reply("""{"sales":{"c":{"id":"c"}}}""");
        Assert.Equal(["c"], _data.Sales);
    }

    [Theory]
    [InlineData("long", " -12 ", -12L)]
    [InlineData("long", "12.5", null)]
    [InlineData("float", "1,234.5", 1234.5)]
    [InlineData("float", "1.5e3", 1500.0)]
    [InlineData("float", "much", null)]
    [InlineData("datetime", "2024-03-01 09:30", "2024-03-01 09:30")]
    [InlineData("datetime", "2024-03-01 12:15", "2024-03-01 00:15")]
    [InlineData("datetime", "2024-03-01 18:00", null)]
    [InlineData("string", "", "")]
    public void A_server_variable_is_parsed_as_its_type_or_gives_the_default(string type, string value, object? expected)
    {
        Reply($$"""{"gameVariables":{"v":{"name":"v","type":"{{type}}","value":"{{value}}"} } }""");
        object? read = type switch
        {
            "long" => _data.GetVariableLong("v", 7),
            "float" => _data.GetVariableDouble("v", 7),
            "datetime" => _data.GetVariableDateTime("v", DateTime.UnixEpoch).ToString("yyyy-MM-dd HH:mm"),
            _ => _data.GetVariableString("v", "other"),
        };
        object byDefault = type switch { "long" => 7L, "float" => 7.0, _ => "1970-01-01 00:00" };
        Assert.Equal(expected ?? byDefault, read);
        Assert.Equal(expected is null ? ["Unable to parse server value for v, returning provided default value."] : [], _errors);
    }

    [Fact]
    public void A_server_variable_that_is_missing_or_has_another_type_gives_the_default()
    {
        Reply("""{"gameVariables":{"other":{"name":"other","type":"float","value":"1"},"third":{}}}""");
        Assert.Equal(0, _data.GetVariableLong("other", 0));
        Assert.Equal(["Trying to read other as an int variable, it's of type float. Returning default value"], _errors);
        Assert.Equal(3, _data.GetVariableLong("unknown", 3));
        Assert.Equal("1", Assert.Single(_data.GetVariablesStartingWith("oth")).Value);
    }
}

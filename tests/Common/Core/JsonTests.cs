using System.Numerics;
using Newtonsoft.Json;
using R3;
using torvane.json;

namespace Pax.Tests.Core;

public class JsonTests
{
    private readonly JsonSystem _json = new();

    private sealed class Wallet
    {
        public readonly ReactiveProperty<int> gems = new(3);
        public ReactiveProperty<string?> nick = new("Ada");
        public ReactiveProperty<float> share = new(0.5f);
        public DateTime since = new(1970, 1, 1, 0, 0, 30);
        public DateTime? until = null;
        public Vector2 at = new(1.5f, 2);
        public Vector3 home = new(1, 2, 3);
    }

    [Fact]
    public void Dates_and_vectors_and_reactive_properties_are_written_as_plain_values_and_read_back()
    {
        const string text = """
            {"gems":3,"nick":"Ada","share":0.5,"since":30,"at":{"x":1.5,"y":2.0},"home":{"x":1.0,"y":2.0,"z":3.0}}
            """;
        Assert.Equal(text, _json.SerializeObject(new Wallet()));

        var read = _json.DeserializeObject<Wallet>(text.Replace("30", "90").Replace("Ada", "2026-01-01T00:00:00").Replace("1.5", "4"))!;
        Assert.Equal(new DateTime(1970, 1, 1, 0, 1, 30), read.since);
        Assert.Equal("2026-01-01T00:00:00", read.nick.Value);
        Assert.Equal((new Vector2(4, 2), new Vector3(1, 2, 3)), (read.at, read.home));
    }

    [Fact]
    public void Reading_JSON_into_an_object_changes_its_reactive_properties_and_ignores_nulls()
    {
        var wallet = new Wallet();
        var seen = new List<int>();
        using var subscription = wallet.gems.Subscribe(seen.Add);

        _json.PopulateObject("""{"gems":9,"nick":null,"share":null,"unknown":{"a":[1]}}""", wallet);
        _json.PopulateObject("""{"gems":null}""", wallet);

        Assert.Equal([3, 9], seen);
        Assert.Equal(("Ada", 0.5f), (wallet.nick.Value, wallet.share.Value));

        var balances = new Dictionary<string, ReactiveProperty<int>> { ["gems"] = wallet.gems };
        _json.PopulateObject("""{"gems":null,"money":null,"tokens":2}""", balances);
        Assert.Equal(["gems", "tokens"], balances.Keys);
    }

    [Fact]
    public void Writing_a_date_before_1970_to_JSON_or_reading_a_date_that_is_text_throws_a_clear_exception()
    {
        var early = Assert.Throws<JsonSerializationException>(() => _json.SerializeObject(new DateTime(1969, 12, 31)));
        Assert.Equal("Unix epoc starts January 1st, 1970", early.Message);

        var text = Assert.Throws<JsonSerializationException>(() => _json.DeserializeObject<Wallet>("""{"since":"2026-01-01"}"""));
        Assert.Equal("Unexpected token parsing date. Expected Integer, got String.", text.Message);
    }

    private sealed class Score
    {
        public int x;
        public int? y;
        public List<int>? rounds;
    }

    [Fact]
    public void Merging_dictionaries_changes_existing_values_in_place_and_replaces_lists()
    {
        var live = new Score { x = 1, y = 2, rounds = [1] };
        var data = new Dictionary<string, Score> { ["a"] = live, ["old"] = new() };

        _json.PopulateDictionary(data, new Dictionary<string, Score> { ["a"] = new() { x = 5, rounds = [7] }, ["b"] = new() { x = 3 } });

        Assert.Same(live, data["a"]);
        Assert.Equal((5, 2), (live.x, live.y));
        Assert.Equal([7], live.rounds);
        Assert.Equal(["a", "old", "b"], data.Keys);
    }

    private class Room { public int level; }
    private sealed class Office : Room { public string lawyer = ""; }
    private sealed class Trap : Room { public Trap() => Assert.Fail("A JSON text has created an object of a class that isn't registered"); }

    [Fact]
    public void Only_saves_can_name_the_class_of_an_object_and_only_a_registered_class()
    {
        var save = new SaveJsonSystem([new(typeof(Office), "office")]);
        var text = save.SerializeObject(new List<Room> { new() { level = 1 }, new Office { level = 2, lawyer = "Ada" } });
        Assert.Contains("""{"$type":"office",""", text);

        Assert.Equal("Ada", Assert.IsType<Office>(save.DeserializeObject<List<Room>>(text)![1]).lawyer);
        Assert.IsType<Room>(_json.DeserializeObject<List<Room>>(text)![1]);

        Assert.IsType<Office>(save.DeserializeObject<List<Room>>(text.Replace("office", "Old.Home+Office, Gone"))![1]);

        var trap = text.Replace("office", "Pax.Tests.Core.JsonTests+Trap, Pax.Tests");
        Assert.Equal(2, Assert.IsType<Room>(save.DeserializeObject<List<Room>>(trap)![1]).level);
        Assert.IsType<Room>(_json.DeserializeObject<List<Room>>(trap)![1]);
    }
}

using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json.Serialization;
using torvane.json;

namespace Pax.Tests.Game.Start;

public sealed class SavedFieldsTests
{
    private readonly DefaultContractResolver _contracts = new();
    private readonly Stack<Type> _above = [];
    private List<SavedRecord> _records = [];

    [Fact]
    public void CurrentForm_must_be_raised_whenever_a_saved_field_changes()
    {
        using (var practice = new Practice()) _records = [.. practice.Get<IEnumerable<SavedRecord>>()];
        var fields = Describe(typeof(PaxGamePersistentModel));
        var line = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(fields)))[..12];

        const int current = PaxGamePersistentModel.CurrentForm;
        var isRaised = !PaxGamePersistentModel.SavedFields.StartsWith($"{current}:");
        var next = isRaised ? current : current + 1;
        Assert.True(PaxGamePersistentModel.SavedFields == $"{current}:{line}", $"""
            What is saved has changed. So that an older game leaves it alone, write this into PaxGamePersistentModel.cs:

                public const int CurrentForm = {next};
                public const string SavedFields = "{next}:{line}";

            What older saves hold under another name or in another way has to be converted in OlderSaves.cs beside it.
            """);
    }

    /// <summary>Describes a type as it is written to the save: without the order of the fields and the names of the classes.</summary>
    private string Describe(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (_above.Contains(type)) return "as above";
        _above.Push(type);
        var text = _contracts.ResolveContract(type) switch
        {
            JsonDictionaryContract map => $"{{{DescribeKey(map.DictionaryKeyType!)}: {Describe(map.DictionaryValueType!)}}}",
            JsonArrayContract list => $"[{Describe(list.CollectionItemType!)}]",
            JsonObjectContract record => $"({string.Join(", ", DescribeFields(record).Order(StringComparer.Ordinal))})",
            _ => Type.GetTypeCode(type) is var code and not TypeCode.Single ? $"{code}" : $"{TypeCode.Double}",
        };
        _above.Pop();
        return text;
    }

    /// <summary>Enums are saved as numbers, but as texts where they are the keys of a dictionary.</summary>
    private string DescribeKey(Type type) => Describe(type.IsEnum ? typeof(string) : type);

    /// <summary>The saved fields of a record, and those of all derived records that can take its place.</summary>
    private IEnumerable<string> DescribeFields(JsonObjectContract record) =>
    [
        .. record.Properties.Where(field => !field.Ignored).Select(field => $"{field.PropertyName} {Describe(field.PropertyType!)}"),
        .. _records.Where(other => other.Type.IsSubclassOf(record.UnderlyingType)).Select(other => $"or {other.Name} {Describe(other.Type)}"),
    ];
}

using System.Reflection;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>The code asks for a row of this name, so nobody may rename it in the table alone.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NeedsRowAttribute(string table) : Attribute { public string Table => table; }

/// <summary>Each row that the code knows by name is there.</summary>
internal sealed class NeededRowsCheck : IContentCheck
{
    private const BindingFlags Constants = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public void Run(ContentReport report)
    {
        var needed = from type in typeof(NeededRowsCheck).Assembly.GetTypes()
                     from field in type.GetFields(Constants)
                     where field.IsLiteral
                     let table = field.GetCustomAttribute<NeedsRowAttribute>()?.Table
                     where table is not null
                     select (Table: table, Id: (string)field.GetRawConstantValue()!, Owner: type.Name);
        foreach (var (table, id, owner) in needed)
            if (report.Read($"tables/{table}.json") is JObject rows && !rows.ContainsKey(id))
                report.Fault($"tables/{table}.json", $"{owner} needs the row {id}, which is missing");
    }
}

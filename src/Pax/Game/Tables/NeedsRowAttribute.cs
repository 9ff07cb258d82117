using System.Reflection;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>Marks a constant that is the id of a row in this table, which the code reads. <see cref="NeededRowsCheck"/> looks for the row.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NeedsRowAttribute(string table) : Attribute { public string Table => table; }

/// <summary>Checks that each row that the code names with a <see cref="NeedsRowAttribute"/> exists.</summary>
internal sealed class NeededRowsCheck : IContentCheck
{
    private const BindingFlags Constants = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public CheckStage Stage => CheckStage.Names;

    public void Run(ContentReport report)
    {
        var needed = from type in typeof(NeededRowsCheck).Assembly.GetTypes()
                     from field in type.GetFields(Constants)
                     where field.IsLiteral
                     let table = field.GetCustomAttribute<NeedsRowAttribute>()?.Table
                     where table is not null
                     select (Table: table, Id: (string)field.GetRawConstantValue()!, Owner: type.Name);
        foreach (var (table, id, owner) in needed)
            if (report.Content.Has($"tables/{table}.json") && report.RowsOf(table).All(row => row.Name != id))
                report.Fault($"tables/{table}.json", $"The row {id} is missing, which {owner} reads");
    }
}

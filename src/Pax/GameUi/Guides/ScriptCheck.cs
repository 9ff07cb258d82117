using Autofac;
using Autofac.Core;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Every line of every script can be carried out: its word is known and has all it needs, what is said stands in the sheet, and
/// each tap ends with an event that somebody sends.
/// </summary>
internal sealed class ScriptCheck : IContentCheck
{
    /// <summary>What the game tells besides menus and zones.</summary>
    private static readonly HashSet<string> s_events =
    [
        "LAWYER/HIRED", "OFFICE_ROOM/IMPROVEMENT_UPGRADED", "IMPROVEMENT_UPGRADED_MAX", "ON_BUTTON_CLICKED", "SKILL_ACTIVATED",
        "SKILLS/USED/ANY", "UI/CLOSE/ALL",
    ];

    private readonly Dictionary<string, Type> _commands = FindCommands();
    private HashSet<string> _zones = [];

    public void Run(ContentReport report)
    {
        _zones = report.Read("tables/zones.json") is JObject rows ? [.. rows.Properties().Select(row => row.Name)] : [];
        foreach (var file in report.Content.FilesIn(Guides.Folder, "*.txt"))
            Read(report, file, TextProcessor.GetLinesFromText(report.Content.ReadText(file) ?? ""));
    }

    private void Read(ContentReport report, string file, string[] lines)
    {
        if (!Enum.TryParse<eTutorial>(Path.GetFileNameWithoutExtension(file), out _)) report.Fault(file, "No guide has this name");
        var (caused, isLocked) = ("", false);
        for (var i = 0; i < lines.Length; i++)
        {
            if (string.IsNullOrWhiteSpace(lines[i]) || lines[i].StartsWith("//", StringComparison.Ordinal)) continue;
            var fields = TxtCommandBase.GetParsedLine(lines[i]);
            if (FaultOf(report, $"{file}:{i + 1}", lines[i], fields, caused) is { } fault) report.Fault(file, i + 1, fault);
            caused = fields is ["CLICK", _, var done, ..] ? done : "";
            if (fields is ["CAMERA", "LOCK" or "UNLOCK", ..]) isLocked = fields[1] == "LOCK";
        }
        if (isLocked) report.Fault(file, "The camera stays locked: CAMERA UNLOCK is missing");
    }

    private string? FaultOf(ContentReport report, string place, string line, string[] fields, string caused)
    {
        if (!_commands.TryGetValue(fields[0].ToUpperInvariant(), out var type)) return $"{fields[0]} is no command";
        try { ((TxtCommandBase)Activator.CreateInstance(type)!).Parse(line); }
        catch (FormatException exception) { return exception.Message; }
        switch (fields)
        {
            case ["SAY", var key, ..]:
                report.Try(place, () => report.World.Texts.Get(key, TxtCommandSay.SHEET_DIALOG));
                return null;
            case ["CHARACTER", var name, ..] when name != TxtCommandSay.NARRATOR_CHARACTER:
                report.Try(place, () => report.World.Texts.Get(name, TxtCommandSay.SHEET_DIALOG));
                return report.World.Pictures.Has($"portrait_{name.ToLowerInvariant()}") ? null : $"{name} has no portrait";
            case ["CLICK", _] or ["CLICK", _, TxtCommandClick.NULL_EVENT, ..]: return "CLICK needs its event, or it waits for ever";
            case ["CLICK", _, var awaited, ..]: return IsKnown(awaited) ? null : $"Nobody tells {awaited}";
            case ["WAIT_EVENT", var awaited, ..]:
                if (!IsKnown(awaited)) return $"Nobody tells {awaited}";
                return awaited == caused && !fields.Contains("CHECK_HISTORY") ? $"{awaited} is over by then: the tap before has caused it" : null;
            default: return null;
        }
    }

    private bool IsKnown(string awaited) => s_events.Contains(awaited) || awaited.Split('/') switch
    {
        ["UI", "OPEN" or "CLOSE", var menu] => menu == "ANY" || typeof(PaxMenu).Assembly.GetTypes().Any(type =>
            type.Name == menu && type.IsSubclassOf(typeof(PaxMenu))),
        ["UI", "SUBMENU_SELECTED", var number] => int.TryParse(number, out _),
        ["ZONE_BUILT" or "ZONE_BUILD_START", var zone] => _zones.Contains(zone),
        ["ZONE_UPGRADED", var zone, _] => _zones.Contains(zone),
        ["EMPLOYEE" or "SKILLS", ..] => true,
        _ => false,
    };

    private static Dictionary<string, Type> FindCommands()
    {
        var builder = new ContainerBuilder();
        builder.RegisterModule<TxtCommandsInstaller>();
        builder.RegisterModule<OroTxtCommandsInstaller>();
        using var container = builder.Build();
        return container.ComponentRegistry.Registrations
            .SelectMany(made => made.Services.OfType<KeyedService>().Where(known => known.ServiceType == typeof(TxtCommandBase))
                .Select(known => (Word: (string)known.ServiceKey, Type: made.Activator.LimitType)))
            .ToDictionary(command => command.Word, command => command.Type);
    }
}

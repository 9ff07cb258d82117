using Autofac;
using Autofac.Core;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Torvane.Core;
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
        "LAWYER/HIRED", "OFFICE_ROOM/IMPROVEMENT_UPGRADED", "IMPROVEMENT_UPGRADED_MAX", TxtCommandClick.AnyPress, "SKILL_ACTIVATED",
        "SKILLS/USED/ANY", "UI/CLOSE/ALL", "RESCUE_STARTED", "RESCUE_TIME_FINISHED", "CASE/TAKEN", "CASE/INVESTIGATION_START",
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
        if (!Enum.TryParse<eTutorial>(Path.GetFileNameWithoutExtension(file), out _))
            report.Fault(file, "No guide has this name");
        var (caused, isLocked, points, speaker, speaks, box) = ("", false, false, "", false, "0");
        for (var i = 0; i < lines.Length; i++)
        {
            if (string.IsNullOrWhiteSpace(lines[i]) || lines[i].StartsWith("//", StringComparison.Ordinal)) continue;
            var fields = TxtCommandBase.GetParsedLine(lines[i]);
            fields[0] = fields[0].ToUpperInvariant();
            var fault = FaultOf(report, $"{file}:{i + 1}", lines[i], fields) ?? fields switch
            {
                ["WAIT_EVENT", var awaited, ..] when awaited == caused && !fields.Contains("CHECK_HISTORY") =>
                    $"{awaited} is over by then: the tap before has caused it",
                ["CLICK", var target, ..] when speaks && box == "0" =>
                    $"Nobody can tap {target} behind what is said: DIALOG HIDE is missing",
                ["SAY", ..] when box != "0" && !fields.Contains(TxtCommandSay.NO_WAIT_FLAG) =>
                    $"No tap dismisses a line in the box {box}: NO_WAIT is missing",
                ["SAY", _, not TxtCommandSay.NO_WAIT_FLAG and var face, ..]
                    when !report.World.Pictures.Has($"{PortraitOf(speaker)}_{face}") => $"{speaker} can't look {face}",
                _ => null,
            };
            if (fault is not null) report.Fault(file, i + 1, fault);
            caused = fields is ["CLICK", _, var done, ..] ? done : "";
            if (fields is ["CAMERA", "LOCK" or "UNLOCK", ..]) isLocked = fields[1] == "LOCK";
            if (fields[0] is "POINT" or "CLICK") points = fields is ["POINT", not "HIDE", ..];
            if (fields is ["BOX", var next]) box = next;
            if (fields is ["CHARACTER", var name, ..]) speaker = name;
            if (fields[0] is "SAY" or "CHARACTER" or "DIALOG") speaks = fields is not ["DIALOG", "HIDE"];
        }
        if (isLocked) report.Fault(file, "The camera stays locked: CAMERA UNLOCK is missing");
        if (points) report.Fault(file, "The hand stays: POINT HIDE is missing");
        if (box != "0") report.Fault(file, $"The next guide would speak in the box {box}: BOX 0 is missing");
    }

    private string? FaultOf(ContentReport report, string place, string line, string[] fields)
    {
        if (!_commands.TryGetValue(fields[0], out var type)) return $"{fields[0]} is no command";
        try { ((TxtCommandBase)Activator.CreateInstance(type)!).Parse(line); }
        catch (FormatException exception) { return exception.Message; }
        switch (fields)
        {
            case ["SAY", var key, ..]:
                report.Try(place, () => report.World.Texts.Get(key, TxtCommandSay.SHEET_DIALOG));
                return null;
            case ["CHARACTER", var name, ..] when name != TxtCommandSay.NARRATOR_CHARACTER:
                report.Try(place, () => report.World.Texts.Get(name, TxtCommandSay.SHEET_DIALOG));
                return report.World.Pictures.Has(PortraitOf(name)) ? null : $"{name} has no portrait";
            case ["PARTICLE", _, var effect, ..]: return ScriptEffects.All.ContainsKey(effect) ? null : $"There is no effect {effect}";
            case ["IMAGE", .. var words] when !words.Contains("HIDE", StringComparer.OrdinalIgnoreCase):
                return new AssetManager(report.World).ProvideResourceByName(words[^1]) is null ? Pictures.Missing(words[^1]) : null;
            case ["CLICK", _] or ["CLICK", _, TxtCommandClick.NULL_EVENT, ..]:
                return "CLICK needs its event, or it waits for ever";
            case ["CLICK", _, var awaited, ..]: return FaultOf(awaited);
            case ["WAIT_EVENT", var awaited, ..]: return FaultOf(awaited);
            case ["WAIT_MULTI_EVENT", .. var all]: return all.Select(FaultOf).FirstOrDefault(fault => fault is not null);
            default: return null;
        }
    }

    private static string PortraitOf(string name) => $"portrait_{name.ToLowerInvariant()}";

    private string? FaultOf(string awaited) => IsKnown(awaited) ? null : $"Nobody tells {awaited}";

    private bool IsKnown(string awaited) => s_events.Contains(awaited) || awaited.Split('/') switch
    {
        ["UI", "OPEN" or "CLOSE", var menu] => menu == "ANY" || typeof(PaxMenu).Assembly.GetTypes().Any(type =>
            type.Name == menu && type.IsSubclassOf(typeof(PaxMenu))),
        ["UI", "SUBMENU_SELECTED", var number] => int.TryParse(number, out _),
        ["ZONE_BUILT" or "ZONE_BUILD_START", var zone] => _zones.Contains(zone),
        ["ZONE_UPGRADED", var zone, _] => _zones.Contains(zone),
        ["IMPROVEMENT", var zone, _, _] => _zones.Contains(zone),
        ["EMPLOYEE" or "SKILLS" or "PROCEDURE" or "REPUTATION", ..] => true,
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

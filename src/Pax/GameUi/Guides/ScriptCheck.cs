using Autofac;
using Autofac.Core;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Torvane.Core;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// Every line of every script can be carried out: its word is known and has all it needs and nothing else, what it names is there, and
/// each tap ends with an event that somebody sends.
/// </summary>
internal sealed class ScriptCheck : IContentCheck
{
    private static readonly string[] s_events =
        [.. typeof(GuideEvents).GetFields().Select(field => (string)field.GetRawConstantValue()!)];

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
        var caused = "";
        var speaker = "";
        var box = "0";
        var isLocked = false;
        var points = false;
        var speaks = false;
        for (var i = 0; i < lines.Length; i++)
        {
            if (string.IsNullOrWhiteSpace(lines[i]) || lines[i].StartsWith("//", StringComparison.Ordinal)) continue;
            var fields = TxtCommandBase.GetParsedLine(lines[i]);
            fields[0] = fields[0].ToUpperInvariant();
            if (fields is ["CHARACTER", var name, ..]) speaker = name;
            var fault = FaultOf(report, $"{file}:{i + 1}", lines[i], fields[0], speaker) ?? fields switch
            {
                ["CLICK", _] or ["CLICK", _, TxtCommandClick.NULL_EVENT, ..] => "CLICK needs its event, or it waits for ever",
                ["WAIT_EVENT", var awaited, ..] when awaited == caused && !fields.Contains("CHECK_HISTORY") =>
                    $"{awaited} is over by then: the tap before has caused it",
                ["CLICK", var target, ..] when speaks && box == "0" =>
                    $"Nobody can tap {target} behind what is said: DIALOG HIDE is missing",
                ["SAY", ..] when box != "0" && !fields.Contains(TxtCommandSay.NO_WAIT_FLAG) =>
                    $"No tap dismisses a line in the box {box}: NO_WAIT is missing",
                _ => null,
            };
            if (fault is not null) report.Fault(file, i + 1, fault);
            caused = fields is ["CLICK", _, var done, ..] ? done : "";
            if (fields is ["CAMERA", "LOCK" or "UNLOCK", ..]) isLocked = fields[1] == "LOCK";
            if (fields[0] is "POINT" or "CLICK") points = fields is ["POINT", not "HIDE", ..];
            if (fields is ["BOX", var next]) box = next;
            if (fields is ["DIALOG", "HIDE"]) box = "0";
            if (fields[0] is "SAY" or "CHARACTER" or "DIALOG") speaks = fields is not ["DIALOG", "HIDE"];
        }
        if (isLocked) report.Fault(file, "The camera stays locked: CAMERA UNLOCK is missing");
        if (points) report.Fault(file, "The hand stays: POINT HIDE is missing");
        if (box != "0" && !speaks) report.Fault(file, $"The next guide would speak in the box {box}: BOX 0 is missing");
    }

    /// <summary>What the line's command can't read, or else the first name in it that nothing bears.</summary>
    private string? FaultOf(ContentReport report, string place, string line, string word, string speaker)
    {
        if (!_commands.TryGetValue(word, out var type)) return $"{word} is no command";
        var constructor = type.GetConstructors()[0];
        var command = (TxtCommandBase)constructor.Invoke(new object?[constructor.GetParameters().Length]); // To read, it needs nobody.
        try { command.Parse(line); }
        catch (FormatException exception) { return exception.Message; }
        if (command.Words is not { } words) return $"{type.Name}.Parse doesn't say what belongs there: it never calls Read";
        var faults = words.Faults.Concat(
            words.Names.Select(name => FaultOf(report, place, name.Kind, name.Word, speaker)).OfType<string>());
        return faults.FirstOrDefault();
    }

    private string? FaultOf(ContentReport report, string place, eScriptName kind, string name, string speaker)
    {
        switch (kind)
        {
            case eScriptName.Speaker when name == TxtCommandSay.NARRATOR_CHARACTER: return null;
            case eScriptName.Speech or eScriptName.Speaker:
                report.Try(place, () => report.World.Texts.Get(name, TxtCommandSay.SHEET_DIALOG));
                return kind == eScriptName.Speech || report.World.Pictures.Has(PortraitOf(name)) ? null : $"{name} has no portrait";
            case eScriptName.Face:
                return report.World.Pictures.Has($"{PortraitOf(speaker)}_{name}") ? null : $"{speaker} can't look {name}";
            case eScriptName.Effect: return ScriptEffects.All.ContainsKey(name) ? null : $"There is no effect {name}";
            case eScriptName.Picture:
                return new AssetManager(report.World).ProvideResourceByName(name) is null ? Pictures.Missing(name) : null;
            case eScriptName.Event: return IsKnown(name) ? null : $"Nobody tells {name}";
            default: return null;
        }
    }

    private static string PortraitOf(string name) => $"portrait_{name.ToLowerInvariant()}";

    private bool IsKnown(string awaited) => s_events.Contains(awaited)
        || Array.Exists(s_events, known => known.EndsWith('/') && awaited.StartsWith(known, StringComparison.Ordinal))
        && awaited.Split('/') switch
        {
            ["UI", "OPEN" or "CLOSE", var menu] => menu == "ANY" || typeof(PaxMenu).Assembly.GetTypes().Any(type =>
                type.Name == menu && type.IsSubclassOf(typeof(PaxMenu))),
            ["UI", _, var number] => int.TryParse(number, out _),
            ["ZONE_BUILT" or "ZONE_BUILD_START" or "ZONE_UPGRADED" or "IMPROVEMENT", var zone, ..] => _zones.Contains(zone),
            _ => true,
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

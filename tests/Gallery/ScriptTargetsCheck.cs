using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Each guide has its script, and whatever that points at is there by its name once there are lawyers and guests.</summary>
internal sealed class ScriptTargetsCheck : IContentCheck
{
    private static readonly string[] s_pointing = ["CLICK", "POINT", "SCROLL_LAWYER", "SCROLL", "FILTER", "CAMERA"];

    public void Run(ContentReport report)
    {
        using var world = new World();
        using (world.Loop.Enter()) LawyerEntries.Screens["staff"](world);
        if (!world.PlayUntil(() => world.Scenes.FindObject("AssignedLawyerWidget_0") is not null))
        {
            report.Fault(Guides.Folder, "What guides point at is unknown: the staff's menu doesn't open");
            return;
        }
        using (world.Loop.Enter()) PetEntries.ShowCards(world.Scenes.Find("Game")!.Services!);
        foreach (var guide in world.Scenes.Find("Game")!.Services!.Resolve<IEnumerable<Guide>>())
            if (!report.Content.Has($"{Guides.Folder}/{guide.Id}.txt")) report.Fault(Guides.Folder, $"{guide.Id}.txt is missing");
        foreach (var file in report.Content.FilesIn(Guides.Folder, "*.txt"))
        {
            var lines = TextProcessor.GetLinesFromText(report.Content.ReadText(file)!)
                .Select(TxtCommandBase.GetParsedLine).ToList();
            for (var i = 0; i < lines.Count; i++)
                if (TargetOf(lines[i]) is { } name && !lines.Exists(line => line is ["SPAWN", var visitor, ..] && visitor == name)
                    && !world.Scenes.Open.Any(scene => scene.FindBelow(name) is not null))
                    report.Fault(file, i + 1, $"There is no {name}");
        }
    }

    private static string? TargetOf(string[] line) => line switch
    {
        ["CAMERA", "UNLOCK" or "ZOOM" or "HOME", ..] or ["POINT", "HIDE"] => null,
        ["CAMERA", _, var target, ..] => target,
        ["PARTICLE", _, _, var target, ..] => target,
        [var word, var target, ..] when s_pointing.Contains(word) => target,
        _ => null,
    };
}

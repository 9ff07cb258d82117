using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Each guide has its script, and whatever that points at is there by its name once there are lawyers and guests.</summary>
internal sealed class ScriptTargetsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        using var world = new World();
        using (world.Loop.Enter()) LawyerEntries.Screens["staff"](world);
        if (!world.PlayUntil(() => world.Scenes.FindObject("AssignedLawyerWidget_0") is not null))
        {
            report.Fault(Guides.Folder, "What guides point at is unknown: the staff's menu doesn't open");
            return;
        }
        var game = world.Scenes.Find("Game")!.Services!;
        using (world.Loop.Enter())
        {
            PetEntries.ShowCards(game);
            game.Resolve<OfficeRoomMenuController>().SetData(game.Resolve<IZonesSystem>().All<OfficeRoomController>()[0]);
        }
        foreach (var guide in game.Resolve<IEnumerable<Guide>>())
            if (!report.Content.Has($"{Guides.Folder}/{guide.Id}.txt")) report.Fault(Guides.Folder, $"{guide.Id}.txt is missing");
        var scripts = game.Resolve<TextProcessor>();
        foreach (var file in report.Content.FilesIn(Guides.Folder, "*.txt"))
        {
            var commands = scripts.ProcessLines(TextProcessor.GetLinesFromText(report.Content.ReadText(file)!));
            var newcomers = new HashSet<string>();
            foreach (var command in commands)
            {
                newcomers.UnionWith(NamesIn(command, eScriptName.Newcomer));
                foreach (var name in NamesIn(command, eScriptName.Target).Except(newcomers))
                    if (!IsThere(name.EndsWith('_') ? $"{name}0" : name))
                        report.Fault(file, command.LineNumber, $"There is no {name}");
            }
        }

        bool IsThere(string path) => world.Scenes.Open.Any(scene =>
            path.Split('/').Aggregate((SceneObject?)scene, (at, name) => at?.FindBelow(name)) is not null);
    }

    private static IEnumerable<string> NamesIn(TxtCommandBase command, eScriptName kind) =>
        (command.Words?.Names ?? []).Where(name => name.Kind == kind).Select(name => name.Word);
}

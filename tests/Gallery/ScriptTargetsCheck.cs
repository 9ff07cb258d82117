using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Reports guides without a script, and targets in scripts that don't exist in a game with lawyers and guests.</summary>
internal sealed class ScriptTargetsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        using var world = new World();
        report.Try(Guides.Folder, () => StartGameAndCheck(report, world), world);
    }

    private static void StartGameAndCheck(ContentReport report, World world)
    {
        using (world.Loop.Enter()) LawyerEntries.Screens["staff"](world);
        if (!world.PlayUntil(() => world.Scenes.FindObject("AssignedLawyerWidget_0") is not null))
        {
            report.Fault(Guides.Folder, "The targets of scripts couldn't be checked, because the staff list doesn't open");
            return;
        }
        var game = world.Scenes.Find("Game")!.Services!;
        using (world.Loop.Enter())
        {
            PetEntries.ShowCards(game);
            game.Resolve<OfficeRoomMenuController>().SetData(game.Resolve<IZonesSystem>().All<OfficeRoomController>()[0]);
        }
        foreach (var guide in game.Resolve<IEnumerable<Guide>>())
            if (!report.Content.Has($"{Guides.Folder}/{guide.Id}.txt"))
                report.Fault($"{Guides.Folder}/{guide.Id}.txt", $"This file is missing: it must be the script of the guide {guide.Id}");
        var scripts = game.Resolve<TextProcessor>();
        foreach (var file in report.Content.FilesIn(Guides.Folder, "*.txt"))
            CheckTargets(report, world, file, scripts.ProcessLines(TextProcessor.GetLinesFromText(report.Content.ReadText(file)!)));
    }

    private static void CheckTargets(ContentReport report, World world, string file, List<TxtCommandBase> commands)
    {
        var namedPeople = new HashSet<string>();
        foreach (var command in commands)
        {
            namedPeople.UnionWith(NamesIn(command, eScriptName.Newcomer));
            foreach (var name in NamesIn(command, eScriptName.Target).Except(namedPeople))
                if (!Exists(world, name))
                    report.Fault(file, command.LineNumber, $"The target {name} doesn't exist. Use an object of the interface or the city, or a "
                        + "person that an earlier command names");
        }
    }

    /// <summary>Whether an open scene has the target, which may be a path. "Row_" stands for the elements Row_0, Row_1 and so on.</summary>
    private static bool Exists(World world, string target)
    {
        var path = (target.EndsWith('_') ? $"{target}0" : target).Split('/');
        return world.Scenes.Open.Any(scene => path.Aggregate((SceneObject?)scene, (at, name) => at?.FindBelow(name)) is not null);
    }

    private static IEnumerable<string> NamesIn(TxtCommandBase command, eScriptName kind) =>
        (command.Words?.Names ?? []).Where(name => name.Kind == kind).Select(name => name.Word);
}

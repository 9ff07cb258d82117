using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// Each menu of the game has its texts and pictures, also if no gallery entry opens it. Each button that a module registers for the main
/// screen exists and opens its menu.
/// </summary>
internal sealed class MenusCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        using var world = new World();
        Services? game = null;
        using (world.Loop.Enter()) UiEntries.PlayThen(services => game = services)(world);
        if (!world.PlayUntil(() => game is not null)) return; // GalleryCheck reports why.
        foreach (var menu in game!.Resolve<IEnumerable<PaxMenu>>())
        {
            foreach (var text in menu.Object.GetAllBelow<TextLocalize>(inactive: true))
                if (text.key != "" && (text.sheet == "" ? Texts.DefaultSheet : text.sheet) is var sheet && !world.Texts.Has(text.key, sheet))
                    report.Fault(menu.Name, Texts.Missing(text.key, sheet, $"texts/{world.Texts.Language}.json"));
            foreach (var picture in menu.Object.GetAllBelow<Picture>(inactive: true))
                if (picture.Image is { Length: > 0 } image && report.LacksPicture(image))
                    report.Fault(menu.Name, Pictures.Missing(image));
        }
        CheckAllKinds(report, world, game);
        foreach (var button in game.Resolve<IEnumerable<HudButtonPart>>().Select(part => part.Button).Distinct())
        {
            if (button.EndsWith("Button") && !world.Scenes.Open.Any(scene => scene.FindBelow(button) is not null))
                report.Fault(button, "A module registers this button, but PaxMainMenu.Layout.cs doesn't draw it");
            report.Try(button, () => OpenAndClose(world, game.Resolve<PaxUISystem>(), button), world);
        }
    }

    /// <summary>The menus know each kind of room, case and document in the tables. They have lists of these, to which a new kind must be added.</summary>
    private static void CheckAllKinds(ContentReport report, World world, Services game)
    {
        var rows = game.Resolve<PaxGameStaticModel>();
        var lawyers = game.Resolve<UILawyerAdapter>();
        foreach (var room in game.Resolve<IZonesSystem>().All<BaseRoomController>().Where(room => room.model.template.category != ""))
            report.Try($"{nameof(ZonesStatsService)}.cs", () => game.Resolve<ZonesStatsService>().GetStatsForZone(room), world);
        foreach (var kind in rows.treatments.Keys)
            report.Try($"{nameof(UILawyerAdapter)}.cs", () => lawyers.GetAssignedRoomImage(kind), world);
        foreach (var paper in rows.zones.Values.Select(row => row.documentId).Where(paper => paper != "").Distinct())
            if (PaperIcons.Of(paper) == "") report.Fault(nameof(PaperIcons), $"There is no picture for the documentId {paper} of zones.json");
    }

    private static void OpenAndClose(World world, PaxUISystem screens, string button)
    {
        using (world.Loop.Enter()) screens.Open(button);
        world.Play(1);
        using (world.Loop.Enter()) _ = screens.CloseMenus(static _ => true);
        world.PlayUntil(() => !screens.IsMenuOpen);
    }
}

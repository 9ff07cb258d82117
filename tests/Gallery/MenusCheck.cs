using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// Reports missing texts and pictures of all menus, also of those that no gallery entry opens. Clicks all buttons that modules register for the
/// main screen, and reports those that don't exist or cause an error.
/// </summary>
internal sealed class MenusCheck : IContentCheck
{
    public CheckStage Stage => CheckStage.Play;

    public void Run(ContentReport report)
    {
        using var world = new World();
        Services? game = null;
        using (world.Loop.Enter()) UiEntries.PlayThen(services => game = services)(world);
        if (!world.PlayUntil(() => game is not null)) return; // GalleryCheck reports why.
        foreach (var menu in game!.Resolve<IEnumerable<PaxMenu>>())
        {
            foreach (var text in menu.Object.GetAllBelow<TextLocalize>(includeInactive: true))
            {
                var sheet = text.sheet == "" ? Texts.DefaultSheet : text.sheet;
                if (text.key != "" && !world.Texts.Has(text.key, sheet))
                    report.Fault(menu.Name, Texts.Missing(text.key, sheet, $"texts/{world.Texts.Language}.json"));
            }
            foreach (var picture in menu.Object.GetAllBelow<Picture>(includeInactive: true))
                if (picture.Image is { Length: > 0 } image && report.LacksPicture(image))
                    report.Fault(menu.Name, Pictures.Missing(image));
        }
        CheckKindsOfTables(report, world, game);
        foreach (var button in game.Resolve<IEnumerable<HudButtonPart>>().Select(part => part.Button).Distinct())
        {
            if (button.EndsWith("Button") && !world.Scenes.Open.Any(scene => scene.FindBelow(button) is not null))
                report.Fault(button, "A module registers this button, but PaxMainMenu.Layout.cs doesn't draw it");
            report.Try(button, () => OpenAndClose(world, game.Resolve<PaxUISystem>(), button), world);
        }
    }

    /// <summary>Reports kinds of rooms, cases and documents that are in the tables, but missing from the lists in the code of menus.</summary>
    private static void CheckKindsOfTables(ContentReport report, World world, Services game)
    {
        var rows = game.Resolve<PaxGameStaticModel>();
        var lawyers = game.Resolve<UILawyerAdapter>();
        foreach (var room in game.Resolve<IZonesSystem>().All<BaseRoomController>().Where(room => room.model.template.category != ""))
            report.Try($"{nameof(ZonesStatsService)}.cs", () => game.Resolve<ZonesStatsService>().GetStatsForZone(room), world);
        foreach (var kind in rows.treatments.Keys)
            report.Try($"{nameof(UILawyerAdapter)}.cs", () => lawyers.GetAssignedRoomImage(kind), world);
        foreach (var document in rows.zones.Values.Select(row => row.documentId).Where(document => document != "").Distinct())
            if (PaperIcons.Of(document) == "")
                report.Fault($"{nameof(PaperIcons)}.cs", $"There is no picture for the documentId {document} of zones.json");
    }

    private static void OpenAndClose(World world, PaxUISystem screens, string button)
    {
        using (world.Loop.Enter()) screens.Open(button);
        world.Play(1);
        using (world.Loop.Enter()) _ = screens.CloseMenus(static _ => true);
        world.PlayUntil(() => !screens.IsMenuOpen);
    }
}

using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace torvane.gameeditor;

/// <summary>
/// Page of the developers' overlay that buys things without the shop: products of the store (Skus), packs for real money (InApps), and things for
/// gems or other currencies of the game (InGames).
/// </summary>
public sealed class InAppGameEditorMenu(
    World world, IGameStaticModel gameStaticModel, INativeInAppSystem nativeInAppSystem, IInAppSystem inAppSystem,
    IInGameSystem inGameSystem) : IGameEditorMenu
{
    private bool _skusCollapsibleOpen, _inAppsCollapsibleOpen, _inGamesCollapsibleOpen;

    public string name => "InApp";
    public bool showInMenuBar => true;

    public void Enable() => _skusCollapsibleOpen = _inAppsCollapsibleOpen = _inGamesCollapsibleOpen = false;
    public void Disable() { }

    public void DrawEditor(GameEditorUI ui)
    {
        ui.StartScrollView();
        _skusCollapsibleOpen = ui.StartCollapse("Skus", _skusCollapsibleOpen);
        if (_skusCollapsibleOpen) DrawSkus(ui);
        ui.EndCollapse();
        _inAppsCollapsibleOpen = ui.StartCollapse("InApps", _inAppsCollapsibleOpen);
        if (_inAppsCollapsibleOpen) DrawInApps(ui);
        ui.EndCollapse();
        _inGamesCollapsibleOpen = ui.StartCollapse("InGames", _inGamesCollapsibleOpen);
        if (_inGamesCollapsibleOpen) DrawInGames(ui);
        ui.EndCollapse();
        ui.End();
    }

    public void DrawGizmos() { }

    private void DrawSkus(GameEditorUI ui)
    {
        ShowResult(ui, "Native InApp", nativeInAppSystem.lastPurchaseResult);
        foreach (var sku in nativeInAppSystem.nativeInApps.Keys)
            if (ui.Button(sku)) nativeInAppSystem.Purchase(sku, result => world.Log.Info($"native inapp result: {result}"));
    }

    private void DrawInApps(GameEditorUI ui)
    {
        ShowResult(ui, "InApp", inAppSystem.LastPurchaseResult);
        foreach (var id in gameStaticModel.InApps)
            if (gameStaticModel.GetInApp(id) is { } inApp && ui.Button($"{inApp.code}({inApp.id})"))
                inAppSystem.Purchase(inApp, "STANDARD", (OnPurchase)(result => world.Log.Info($"inapp result: {result}")));
    }

    private void DrawInGames(GameEditorUI ui)
    {
        ShowResult(ui, "InGame", inGameSystem.LastPurchaseResult);
        foreach (var id in gameStaticModel.InGames)
            if (gameStaticModel.GetInGame(id) is { } inGame && ui.Button($"{inGame.code}({inGame.id})"))
                inGameSystem.Purchase(inGame, "Editor", result => world.Log.Info($"ingame result: {result}"));
    }

    private static void ShowResult(GameEditorUI ui, string way, PURCHASE_RESULT result)
    {
        var outcome = result switch
        {
            PURCHASE_RESULT.ERROR => " error",
            PURCHASE_RESULT.IN_PROCESS => " in process",
            PURCHASE_RESULT.SUCCESS => " success",
            PURCHASE_RESULT.CANCEL => " canceled",
            _ => null,
        };
        if (outcome is not null) ui.Label(way + outcome);
    }
}

using Pax.Engine;
using Pax.Tests.Pets;
using Torvane;
using Torvane.Core;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>A game with buttons at its edge that change it at will, for whoever looks for a fault. Players don't have this.</summary>
internal sealed class ShortcutsPanel(Services game)
{
    private const int Amount = 100;

    private (string Name, Action Do)[] All =>
    [
        ("Coins", () => Money.AddAmount(Amount)),
        ("Coins that fly", () => Get<IResourcesEffectsService>().AddCurrencyAnimatedFromUiPoint(eResourceType.MONEY, Amount, default)),
        ("Fill the vault", () => Money.AddAmount(Money.Capacity)),
        ("Fill the largest vault", () => Shortcuts.All["rich"](game)),
        ("Rosettes", () => Tokens.AddAmount(Amount)),
        ("Spend rosettes", () => Tokens.SpendAmount(Amount)),
        ("Spend 10 gems", () => Get<PurchasesService>().SpendPremiumCurrency("gems", 10, "Shortcut", "Shortcut", () => { })),
        ("Another team of builders", () => Add("builder")),
        ("Another detective", () => Add("investigators")),
        ("A team for gems", () => Get<PurchasesService>().PurchaseBuilderWithGems()),
        ("A detective for gems", () => Get<PurchasesService>().PurchaseInvestigatorWithGems()),
        ("All rooms", () => Shortcuts.All["built"](game)),
        ("A lawyer for each office", () => Shortcuts.All["staffed"](game)),
        ("A lawyer leaves her office", () =>
        {
            if (Offices.Find(office => office.Lawyer is not null) is { } office) Get<LawyersSystem>().FreeLawyerFromOffice(office);
        }),
        ("A lawyer comes to the first free office", () =>
        {
            var lawyers = Get<LawyersSystem>();
            if (Offices.Find(office => office is { IsBuilt: true, Lawyer: null }) is { } office
                && lawyers.CreateLawyerForDraft("DRAFT") is { } lawyer && lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true))
                lawyers.AssignLawyerToOffice(lawyer, office);
        }),
        ("An epic lawyer by chance", () => Get<LawyersSystem>().CreateLawyersFromGacha(
            eRarity.EPIC, [new LawyerGachaPrizeModel { exchangeId = "1", json = "GACHAHIGH" }])),
        ("All helpers", () =>
        {
            foreach (var helper in Get<PaxGameStaticModel>().managers.Keys) Get<IManagerService>().HireManager(helper);
        }),
        .. from papers in Enum.GetValues<eDocumentsToRetrieve>() select ($"Couriers fetch {papers}", (Action)(() =>
        {
            foreach (var booth in Get<IZonesSystem>().All<DeliveryBoothController>()) booth.DocumentsToRetrieve = papers;
        })),
        ("Empty all shelves", () =>
        {
            foreach (var shelf in Get<IZonesSystem>().All<GeneratorZoneController>()) shelf.Storage.RemoveAllElements();
        }),
        ("Five of each skill", () =>
        {
            foreach (var skill in Get<ISkillsSystem>().Skills) skill.Add(5);
        }),
        ("A gift waits", () => Get<PaxVipService>().Tick(float.MaxValue)),
        ("A new reputation", () => Get<ReputationLevelUpPopupController>().Show(Get<IReputationSystem>().GetReputationLevel())),
        ("Stars that fly", () =>
        {
            var effects = Get<IResourcesEffectsService>();
            effects.AddReputationFromUIPoint(default);
            effects.AddPrestigeExpAnimated(default);
            effects.AddMembershipExpAnimated(default);
        }),
        ("Tap an office, then the reception", () =>
        {
            foreach (var room in new[] { "CONSULTATION_01", "RECEPTION" })
                Get<ISelectServiceEventsListener>().SelectSceneObject(((PaxZoneController)Get<IZonesSystem>().Find(room)!).View!.Object);
        }),
        ("A banner", () => Get<NotificationsService>().EnqueueNotification(
            new NotificationModel(this, () => "A banner", () => "It leads nowhere.", "paw", () => { }))),
        ("The speech box comes", () => Dialog.Show(null)),
        ("Poppy comes", () => Dialog.ShowCharacter(new DialogCharacterData("POPPY", "wink"))),
        ("She says something", () => Dialog.ShowMessage(
            new DialogMessageData("INTRO_WELCOME", "DIALOG"), new DialogTitleData("POPPY", "DIALOG"), null)),
        ("Both go", () => Dialog.Hide(null)),
        ("The library gets a case", () => Get<IZonesSystem>().FindFirst<MeetingRoomController>(_ => true)!
            .AssignCaseFromId(Get<PaxGameStaticModel>().cases.Keys.First())),
        ("The season begins", () => Season?.TryStartSeason(force: true)),
        ("A day of the season passes", () => Season?.Model.StartTimestamp -= 24 * 3600),
        ("10 season points", () => Season?.AddSeasonPoints(10)),
        ("What the season has", () => Get<SeasonUIAdapter>().ShowSpecialCaseMenu()),
        ("A bus in trouble comes", () => Get<EmergenciesSystem>().StartEmergency(SampleEmergencies.Bus)),
        ("All of them are served", () => Get<EmergenciesSystem>().CurrentEmergency?.Model.healedPatients = 10),
        ("Stop, or go on", () =>
        {
            if (Get<GameSystem>().IsPlaying) Get<GameSystem>().Pause();
            else Get<GameSystem>().Resume();
        }),
        ("Five times as fast, or as usual", () => Get<World>().Clock.Scale = Get<World>().Clock.Scale == 1 ? 5 : 1),
        ("Save", () => Get<GameSystem>().SaveGame(forceSave: true)),
        ("Write down what guides hear", () => Get<IGameplayEventsListener>().OnGameplayEvent += Get<World>().Log.Info),
        ("Ten minutes pass", () => Get<ITimeWarpService>().Leap(600, null)),
        ("Ask for stars again", () => Get<World>().Preferences.Set("HasReviewedTheGame", 0)),
    ];

    private SeasonController? Season => Get<ISeasonsSystem>().CurrentSeason;
    private IDialogService Dialog => Get<IDialogService>();
    private PaxCurrencyController Money => Get<CurrencyService>().MoneyController;
    private PaxCurrencyController Tokens => Get<CurrencyService>().TokensController;
    private List<OfficeRoomController> Offices => Get<IZonesSystem>().All<OfficeRoomController>();

    /// <summary>Behind one small button, so that the game can be seen.</summary>
    public static void Show(Services game)
    {
        SampleEmergencies.ShowOnMainScreen(game);
        var canvas = game.Resolve<SceneObject>().AddChild("Shortcuts").Add<Canvas>(canvas => canvas.Order = 950).Object;
        var ui = new Layout(canvas);
        var text = TextStyle.RowTitle with { Color = Theme.White };
        var list = ui.List("List", [.. from shortcut in new ShortcutsPanel(game).All
            select ui.Button<ButtonBase>(shortcut.Name, shortcut.Do, Tone.Blue, ui.Label("Text", text, shortcut.Name))]);
        var panel = ui.Panel(list).Size(300, 600).At(Points.Left, Points.Left, 10, 10);
        panel.Object.ActiveSelf = false;
        var open = ui.Button<ButtonBase>(
            "Open", () => panel.Object.ActiveSelf = !panel.Object.ActiveSelf, Tone.Blue, ui.Icon("cases", 24));
        Layout.Put(ui.Row(), open)
            .Size(52, 52).At(Points.Left, Points.Left, 10, -330);
    }

    private T Get<T>() where T : notnull => game.Resolve<T>();

    private void Add(string resource) => Get<UserModel>().resources[resource].Value++;
}

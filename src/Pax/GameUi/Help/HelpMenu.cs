using Autofac;
using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A list of questions and answers. If the settings name a support desk, there is also a button to write to it.</summary>
public sealed class HelpMenu : PaxMenu
{
    private const string Sheet = "HELP";

    private ScrollView _questions = null!;

    [Inject] private readonly SupportDeskSettings _settings = null!;
    [Inject] private readonly IHelpSystem _help = null!;

    protected override void Compose(Layout ui)
    {
        var answers = new List<Component>();
        for (var number = 1; World.Texts.Has($"QUESTION_{number}", Sheet); number++)
            answers.Add(ui.Card(
                ui.Text($"QUESTION_{number}", TextStyle.RowTitle, Sheet),
                ui.Text($"ANSWER_{number}", TextStyle.Second, Sheet)).Pad(14, 10, 14, 10));
        ui.Popup(PopupPlace.Middle, "UI_SETTINGS_HELP", "book",
            [_questions = ui.List("Questions", [.. answers]).High(560), .. Contact(ui)]);
    }

    protected override void PreShow() => _questions.Position = System.Numerics.Vector2.One;

    private IEnumerable<Component> Contact(Layout ui) =>
        _settings.DomainName == "" ? [] : [ui.Button("ContactButton", "UI_SETTINGS_WRITE", _help.ShowConversation, Tone.Green)];
}

public sealed class HelpMenuController : MenuController<HelpMenu>;

/// <summary>The support desk of the desktop game. It shows the questions in <see cref="HelpMenu"/>, and opens conversations in the browser.</summary>
public sealed class LocalSupportDesk(World world, HelpMenuController menu) : ISupportDesk
{
    private string _address = "";

    public string Origin => "support";

    public void Install(string apiKey, string domainName, string appId, IReadOnlyDictionary<string, object> options) =>
        _address = domainName == "" ? "" : $"https://{domainName}/";

    public void LogIn(string identifier, string name) { }
    public void RegisterDeviceToken(string token) { }
    public void HandleMessage(IReadOnlyDictionary<string, string> message) { }
    public void ShowFAQS(IReadOnlyDictionary<string, object> options, string section) => menu.ShowMenu();

    public void ShowConversation(IReadOnlyDictionary<string, object> options)
    {
        if (_address != "") world.App.OpenAddress(_address);
    }
}

public sealed class SupportDeskModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(services => SupportDeskSettings.Read(services.Resolve<World>())).SingleInstance();
        builder.RegisterType<LocalSupportDesk>().As<ISupportDesk>().SingleInstance();
        builder.RegisterType<SupportDeskProvider>().As<IHelpProviderService>().SingleInstance();
        builder.RegisterType<SupportDeskSystem>().As<IHelpSystem>().SingleInstance();
        builder.AddMenu<HelpMenu, HelpMenuController>();
    }
}

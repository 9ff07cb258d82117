using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

/// <summary>Opens the help for players.</summary>
public interface IHelpSystem
{
    /// <summary>Opens a conversation with the support team.</summary>
    void ShowConversation();
    void ShowFAQS();
}

public interface IHelpProviderService
{
    void ShowConversation();
    void ShowFAQS();
}

/// <summary>A help service with a list of questions and a support team. The program provides an implementation.</summary>
public interface ISupportDesk
{
    /// <summary>Value of "origin" in push messages that come from this service.</summary>
    string Origin { get; }

    void Install(string apiKey, string domainName, string appId, IReadOnlyDictionary<string, object> options);
    void LogIn(string identifier, string name);
    void RegisterDeviceToken(string token);
    void HandleMessage(IReadOnlyDictionary<string, string> message);
    void ShowConversation(IReadOnlyDictionary<string, object> options);

    /// <summary>Shows frequent questions with their answers: those of one section, or all if the section is "".</summary>
    void ShowFAQS(IReadOnlyDictionary<string, object> options, string section);
}

public sealed class SupportDeskSystem(IHelpProviderService provider) : IHelpSystem
{
    public void ShowConversation() => provider.ShowConversation();
    public void ShowFAQS() => provider.ShowFAQS();
}

/// <summary>
/// Opens the help service, and passes push messages on to it. Before it opens a page of the service, it logs the player in again, since his account
/// may have changed.
/// </summary>
public sealed class SupportDeskProvider : IHelpProviderService, IDisposable
{
    private readonly World _world;
    private readonly UserModel _userModel;
    private readonly SupportDeskSettings _settings;
    private readonly ISupportDesk _desk;
    private readonly IPushService _push;

    public SupportDeskProvider(World world, UserModel userModel, SupportDeskSettings settings, ISupportDesk desk, IPushService push)
    {
        _world = world;
        _userModel = userModel;
        _settings = settings;
        _desk = desk;
        _push = push;
        ConfigureUser();
        push.TokenReceived += desk.RegisterDeviceToken;
        push.MessageReceived += OnMessage;
    }

    public void ShowConversation()
    {
        ConfigureUser();
        _desk.ShowConversation(_settings.MapApiConfig());
    }

    public void ShowFAQS() => ShowFAQS("");

    public void ShowFAQS(string section)
    {
        ConfigureUser();
        _desk.ShowFAQS(_settings.MapApiConfig(), section);
    }

    public void Dispose()
    {
        _push.TokenReceived -= _desk.RegisterDeviceToken;
        _push.MessageReceived -= OnMessage;
    }

    private void ConfigureUser()
    {
        _desk.Install(_settings.ApiKey, _settings.DomainName, _settings.AppIdAndroid, _settings.MapInstallConfig());
        _desk.LogIn(identifier: _userModel.id_user, name: _userModel.id_user);
        var token = _world.Preferences.GetText(PushMessagingController.LAST_TOKEN_KEY);
        if (token != "") _desk.RegisterDeviceToken(token);
    }

    private void OnMessage(IReadOnlyDictionary<string, string> message)
    {
        if (message.GetValueOrDefault("origin") == _desk.Origin) _desk.HandleMessage(message.ToDictionary());
    }
}

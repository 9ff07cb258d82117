using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Pax.Tests.Online;

public sealed class SupportTests
{
    [Fact]
    public void The_support_desk_gets_the_current_player_and_its_own_push_messages()
    {
        using var world = new World();
        var desk = new NotedDesk();
        var push = new Post();
        var player = new UserModel { id_user = "index1" };
        using var provider = new SupportDeskProvider(world, player, new SupportDeskSettings { DomainName = "help.example" }, desk, push);
        player.id_user = "index2";
        world.Preferences.Set(PushMessagingController.LAST_TOKEN_KEY, "mat");
        new SupportDeskSystem(provider).ShowFAQS();
        new SupportDeskSystem(provider).ShowConversation();
        push.Send("paw");
        push.Send(new Dictionary<string, string> { ["origin"] = "somebody else" });
        push.Send(new Dictionary<string, string> { ["origin"] = "desk", ["text"] = "Woof" });
        Assert.Equal("index1, index2, mat, questions after_viewing_faqs, index2, mat, conversation, paw, Woof", desk.Notes.TakeAll());
        Assert.Equal(("yes", 1, "token"), ((string)desk.Options["enableInAppNotification"], (int)desk.Options["screenOrientation"],
            Assert.Single((string[])desk.Options["supportedFileFormats"])));
    }

    private sealed class NotedDesk : ISupportDesk
    {
        public List<string> Notes { get; } = [];
        public IReadOnlyDictionary<string, object> Options { get; private set; } = new Dictionary<string, object>();
        public string Origin => "desk";

        public void Install(string apiKey, string domainName, string appId, IReadOnlyDictionary<string, object> options) => Options = options;
        public void LogIn(string identifier, string name) => Notes.Add(name);
        public void RegisterDeviceToken(string token) => Notes.Add(token);
        public void HandleMessage(IReadOnlyDictionary<string, string> message) => Notes.Add(message["text"]);
        public void ShowConversation(IReadOnlyDictionary<string, object> options) => Notes.Add("conversation");
        public void ShowFAQS(IReadOnlyDictionary<string, object> options, string section) => Notes.Add($"questions {options["enableContactUs"]}");
    }

    private sealed class Post : IPushService
    {
        public event Action<string>? TokenReceived;
        public event Action<IReadOnlyDictionary<string, string>>? MessageReceived;

        public Task<bool> CheckDependencies() => System.Threading.Tasks.Task.FromResult(true);
        public void Send(string token) => TokenReceived?.Invoke(token);
        public void Send(IReadOnlyDictionary<string, string> message) => MessageReceived?.Invoke(message);
    }
}

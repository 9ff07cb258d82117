using Newtonsoft.Json;
using R3;

namespace Torvane.Core;

public class Friend
{
    public string? Nick;
    public string? Avatar;
    public int Level;
    public int LastConnection;
    public bool todayGifted;
}

public class SuggestedFriendsModel
{
    public Dictionary<string, Friend> friends = [];
    public int last_refresh;
    public readonly ReactiveProperty<int> count = new();

    [JsonIgnore]
    public int friendsCount { get => count.Value; set => count.Value = value; }
}

public class FriendModel : SuggestedFriendsModel
{
    public Friend? GetFriendByNick(string nick) => friends.GetValueOrDefault(nick);
}

using Autofac;
using Torvane.Online;
using Torvane.Online.Friends;

namespace Torvane.Core.Game.Base.Systems;

/// <summary>
/// Invites, accepts and removes friends, and sends gifts. The server's answers update the player's data. After the answer, each method calls
/// onSuccess, or onFailure with the error code.
/// </summary>
public sealed class FriendsSystem(CallFactory _callFactory)
{
    public void InviteFriend(string fullNick, Action? onSuccess, Action<int>? onFailure) =>
        SendCall<CallInvite>(call => call.FullNick = fullNick, onSuccess, onFailure);

    public void AcceptFriend(string fullNick, string messageId, Action? onSuccess, Action<int>? onFailure) =>
        SendCall<CallAccept>(call =>
        {
            call.FullNick = fullNick;
            call.MessageId = messageId;
        }, onSuccess, onFailure);

    public void CancelFriend(string fullNick, string messageId, Action? onSuccess, Action<int>? onFailure) =>
        SendCall<CallCancel>(call =>
        {
            call.FullNick = fullNick;
            call.MessageId = messageId;
        }, onSuccess, onFailure);

    public void DeleteFriends(string[] friendsFullNicks, Action? onSuccess, Action<int>? onFailure) =>
        SendCall<CallRemove>(call => call.FriendsNicks = friendsFullNicks, onSuccess, onFailure);

    public void RefreshFriends(Action? onSuccess, Action<int>? onFailure) => SendCall<CallRefresh>(_ => { }, onSuccess, onFailure);

    public void SendGift(string fullNick, Action? onSuccess, Action<int>? onFailure) =>
        SendCall<CallSendGift>(call => call.FullNick = fullNick, onSuccess, onFailure);

    private void SendCall<T>(Action<T> setParameters, Action? onSuccess, Action<int>? onFailure) where T : CallBase, new()
    {
        var call = _callFactory.Create<T>();
        setParameters(call);
        call.Call(_ => onSuccess?.Invoke(), failed => onFailure?.Invoke(failed.errorCode));
    }
}

public sealed class DIFriendSystemInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<FriendsSystem>().SingleInstance();
}

using Newtonsoft.Json;

namespace Torvane.Online;

// What the game asks of the account. A parameter that is added, not set, may be given once only.

/// <summary>Brings the static document when no other source has it.</summary>
public class CallGameDataRefresh() : CallBase("GameData/Refresh")
{
    public string id_user { set => AddParameter("id_user", value); }
}

/// <summary>Another picture. Nobody in this game chooses one.</summary>
public class CallChangeAvatar() : CallBase("User/ChangeAvatar")
{
    public string Avatar { set => callParameters.Add("avatar", value); }
}

/// <summary>Another name. Nobody in this game chooses one.</summary>
public class CallUpdateNick() : CallBase("User/UpdateNick")
{
    public string nick { set => callParameters.Add("nick", value); }
}

/// <summary>One currency for another. Nobody in this game exchanges any.</summary>
public class CallUserConvertResource() : CallBase("User/ConvertResource", ECallSession.WhenSent)
{
    public string resource { set => callParameters.Add("resource", value); }
    public int amount { set => callParameters.Add("amount", value); }
}

/// <summary>As much of something as there is room for. Nobody in this game asks for that.</summary>
public class CallUserFillWarehouse() : CallBase("User/FillWarehouse", ECallSession.WhenSent)
{
    public string resource { set => callParameters.Add("resource", value); }
    public float percentage { set => callParameters.Add("percentage", value); }
}

public class CallResolveAttribution() : CallBase("User/ResolveAttribution")
{
    public string AttributionId { set => callParameters.Add("attribution_id", value); }
    public int ResolveTestAB { set => callParameters.Add("resolve_test_ab", value); }
}

/// <summary>Is there a link to this account of the platform?</summary>
public class CallCheckLink() : CallBase("User/CheckLink")
{
    public string id { set => AddParameter("id", value); }
    [JsonProperty] public int playerLevel { get; private set; }
}

public class CallUpdateLink() : CallBase("User/UpdateLink")
{
    public string id { set => AddParameter("id", value); }
    public string idUser { set => AddParameter("idUser", value); }
    public string socialNetwork { set => AddParameter("socialNetwork", value); }
    public string realName { set => AddParameter("realName", value); }
    public string email { set => AddParameter("email", value); }
    public string extra { set => AddParameter("extra", value); }
    public bool forceOverride { set => AddParameter("forceOverride", value); }
}

/// <summary>Tells the server where notifications reach this device. The server wants the player before the session here.</summary>
public class CallUserUpdateToken() : CallBase("User/UpdateToken", ECallSession.None)
{
    public string language { set => callParameters.Add("language", value); }
    public string token { set => callParameters.Add("token", value); }
    [JsonProperty] public string session { get; private set; } = "";

    protected override void OnInject()
    {
        AddParameter("id_user", player.id_user);
        AddParameter("session", ServerSettings.session);
        AddParameter("platform", "ANDROID");
    }
}

/// <summary>For tests of a server.</summary>
public class CallEcho() : CallBase("echo", ECallSession.None)
{
    public string voice { set => callParameters.Add("voice", value); }
    [JsonProperty] public string message { get; private set; } = "";
}

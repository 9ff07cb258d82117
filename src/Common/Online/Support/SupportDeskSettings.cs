using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Online;

// The support desk receives the names of these members, except for the screen orientation, which is sent as a number.
public enum SUPPORT_DESK_SETTINGS_YES_NO { yes, no }
public enum SUPPORT_DESK_SETTINGS_CONTACT_US_OPTIONS { always, never, after_viewing_faqs, after_marking_answer_unhelpful }
public enum SUPPORT_DESK_SETTINGS_SCREEN_ORIENTATION { unspecified = -1, landscape = 0, portrait = 1 }

/// <summary>Address and options of the support desk, from settings/supportDesk.json.</summary>
public sealed record SupportDeskSettings
{
    public const string File = "settings/supportDesk.json";

    public string ApiKey { get; init; } = "";

    /// <summary>Domain of the website where players write to the support team. If it is empty, the help menu has no button for it.</summary>
    public string DomainName { get; init; } = "";
    public string AppIdAndroid { get; init; } = "";

    public SUPPORT_DESK_SETTINGS_YES_NO enableInAppNotification { get; init; }
    public SUPPORT_DESK_SETTINGS_YES_NO enableDefaultFallbackLanguage { get; init; }
    public SUPPORT_DESK_SETTINGS_YES_NO disableEntryExitAnimations { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO enableInboxPolling { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO enableLogging { get; init; }
    public SUPPORT_DESK_SETTINGS_YES_NO enableAutomaticThemeSwitching { get; init; }
    public SUPPORT_DESK_SETTINGS_YES_NO disableErrorReporting { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_SCREEN_ORIENTATION screenOrientation { get; init; } = SUPPORT_DESK_SETTINGS_SCREEN_ORIENTATION.portrait;
    public string[] supportedFileFormats { get; init; } = ["token"];

    public SUPPORT_DESK_SETTINGS_CONTACT_US_OPTIONS enableContactUs { get; init; } =
        SUPPORT_DESK_SETTINGS_CONTACT_US_OPTIONS.after_viewing_faqs;
    public SUPPORT_DESK_SETTINGS_YES_NO gotoConversationAfterContactUs { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO requireEmail { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO hideNameAndEmail { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO enableFullPrivacy { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO showSearchOnNewConversation { get; init; } = SUPPORT_DESK_SETTINGS_YES_NO.no;
    public SUPPORT_DESK_SETTINGS_YES_NO showConversationResolutionQuestion { get; init; }
    public SUPPORT_DESK_SETTINGS_YES_NO enableTypingIndicator { get; init; }
    public SUPPORT_DESK_SETTINGS_YES_NO showConversationInfoScreen { get; init; }

    public static SupportDeskSettings Read(World world) =>
        JsonConvert.DeserializeObject<SupportDeskSettings>(world.Content.ReadText(File) ?? "") ?? new SupportDeskSettings();

    /// <summary>Options for <see cref="ISupportDesk.Install"/>.</summary>
    public Dictionary<string, object> MapInstallConfig() => new()
    {
        ["enableInAppNotification"] = $"{enableInAppNotification}",
        ["enableDefaultFallbackLanguage"] = $"{enableDefaultFallbackLanguage}",
        ["disableEntryExitAnimations"] = $"{disableEntryExitAnimations}",
        ["enableInboxPolling"] = $"{enableInboxPolling}",
        ["enableLogging"] = $"{enableLogging}",
        ["enableAutomaticThemeSwitching"] = $"{enableAutomaticThemeSwitching}",
        ["disableErrorReporting"] = $"{disableErrorReporting}",
        ["screenOrientation"] = (int)screenOrientation,
        ["supportedFileFormats"] = supportedFileFormats,
    };

    /// <summary>Options for the methods of <see cref="ISupportDesk"/> that open a conversation or the list of questions.</summary>
    public Dictionary<string, object> MapApiConfig() => new()
    {
        ["enableContactUs"] = $"{enableContactUs}",
        ["gotoConversationAfterContactUs"] = $"{gotoConversationAfterContactUs}",
        ["requireEmail"] = $"{requireEmail}",
        ["hideNameAndEmail"] = $"{hideNameAndEmail}",
        ["enableFullPrivacy"] = $"{enableFullPrivacy}",
        ["showSearchOnNewConversation"] = $"{showSearchOnNewConversation}",
        ["showConversationResolutionQuestion"] = $"{showConversationResolutionQuestion}",
        ["enableTypingIndicator"] = $"{enableTypingIndicator}",
        ["showConversationInfoScreen"] = $"{showConversationInfoScreen}",
    };

    public Dictionary<string, object> MapFlowConfig() => MapApiConfig();
}

using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.Online;

namespace Torvane.Pax.Game;

public static class AnalyticsConstants
{
    public const string CAT_EMERGENCIES = "Emergencies", CAT_SOLVE_BUTTON = "SolveButton", CAT_REPUTATION = "Reputation",
        CAT_REPUTATION_UPGRADE = "Upgrade", CAT_SKILLS = "Skills";
}

/// <summary>Events that have no class of their own.</summary>
public interface IPaxAnalyticsService { void SendPaxEvent(string name, string[] categories, float? value = null); }

public sealed class PaxAnalyticsService(IAnalyticsProvider analyticsProvider) : IPaxAnalyticsService
{
    public void SendPaxEvent(string name, string[] categories, float? value = null) =>
        analyticsProvider.SendEvent(new DesignEvent(name, new Dictionary<string, string>(), categories, value));
}

/// <summary>What most events carry along.</summary>
public sealed class AnalyticToolsService(ITimeProvider timeProvider, UserModel userModel)
{
    private const float SECONDS_PER_HOUR = 3600;

    [Inject] private readonly ReputationSystem _reputation = null!;

    /// <summary>The player's reputation, as he reads it.</summary>
    public int Rank => _reputation.GetReputationLevel().visualLevel;

    public float GetTimeInHoursFromRegister() => (timeProvider.Time - userModel.first_session) / SECONDS_PER_HOUR;

    /// <summary>"builders_2/3"</summary>
    public string GetFormatProgressBlockedNumericCause(
        ProgressBlockedEvent.eProgressBlockedNumericCause cause, int inProgress, int total) =>
        $"{$"{cause}".ToLowerInvariant()}_{inProgress}/{total}";

    /// <summary>"2/5" once somebody has told of two, whether or not the player knows what they are.</summary>
    public string GetTagsRevelatedFromTotal(IReadOnlyCollection<PetTagModel> tags) => $"{tags.Count(tag => tag.IsDiscovered)}/{tags.Count}";

    /// <summary>What the family asks for twice counts twice.</summary>
    public int CountTagsAffinityFromPetAndFamily(IReadOnlyCollection<string> petTags, IReadOnlyCollection<string> familyTags) =>
        familyTags.Sum(wanted => petTags.Count(tag => tag == wanted));
}

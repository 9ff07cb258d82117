using System.Collections;
using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

public sealed class TaskInitializeAttribution : InstantTask
{
    [Inject] private readonly AttributionAnalyticsProvider _attribution = null!;

    protected override void Do() => _attribution.Initialize();
}

public sealed class TaskStartAttribution : InstantTask
{
    [Inject] private readonly AnalyticsController _analytics = null!;

    protected override void Do() => _analytics.StartAttributionAnalytics();
}

/// <summary>
/// Asks the server every 30 seconds which advertising campaign brought the player, until it knows. The game variable "try_to_attribute" is
/// the time limit in seconds.
/// </summary>
public sealed class AttributionResolveSystem(
    World world, UserModel userModel, IGameDynamicModel dynamicModel, CallFactory callFactory, AttributionAnalyticsProvider attribution)
    : IDisposable
{
    private const string TRY_TO_ATTRIBUTE_GAME_VARIABLE = "try_to_attribute";
    private const int SecondsBetweenTries = 30;

    private Routine? _trying;

    public void Initialize()
    {
        Dispose();
        _trying = world.Routines.Start(TryDoingAttribution(), this);
    }

    public void Dispose() => _trying?.Stop();

    private IEnumerator TryDoingAttribution()
    {
        var secondsLeft = dynamicModel.GetVariableLong(TRY_TO_ATTRIBUTE_GAME_VARIABLE, 0);
        while (secondsLeft > 0 && string.IsNullOrEmpty(userModel.Campaign))
        {
            var id = attribution.GetAttributionId();
            if (id != "") AskServer(id);
            yield return Wait.Seconds(SecondsBetweenTries);
            secondsLeft -= SecondsBetweenTries;
        }
    }

    private void AskServer(string attributionId)
    {
        var call = callFactory.Create<CallResolveAttribution>();
        call.AttributionId = attributionId;
        call.ResolveTestAB = 1;
        call.Call();
    }
}

/// <summary>
/// Starts <see cref="AttributionResolveSystem"/> in the player's first session, if he has given his consent or needn't give it. If the server doesn't
/// count sessions, each one is taken for the first.
/// </summary>
public sealed class TaskResolveAttribution : InstantTask
{
    [Inject] private readonly AttributionResolveSystem _system = null!;
    [Inject] private readonly IGameDynamicModel _dynamicModel = null!;
    [Inject] private readonly ConsentInformation _consent = null!;

    protected override void Do()
    {
        if (_consent.Status is not (eConsentStatus.OBTAINED or eConsentStatus.NOT_REQUIRED)) return;
        if (_dynamicModel.GetStatistic("NUM_SESSIONS") is null or { int_value: 0 }) _system.Initialize();
    }
}

using System.Numerics;
using Newtonsoft.Json;
using Pax.Engine;
using Torvane.Online;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Pets;

/// <summary>Puts gems aside for the emergency that begins.</summary>
public sealed class CallEmergencyReserveGems() : CallBase("/User/DroneKill")
{
    [JsonProperty] public float prizeGems { get; private set; }
}

/// <summary>Pays out what was put aside, once.</summary>
public sealed class CallEmergencyClaimGems() : CallBase("/User/DroneClaim");

/// <summary>Has the prizes of an emergency ready before it begins, and hands over what was won.</summary>
public sealed class EmergenciesRewardsService(
    World world, SceneObject scene, PaxGameStaticModel data, CurrencyService currencies, CallFactory calls,
    IResourcesEffectsService effects, IConsumableClaimService skills, LawyersSystem lawyers, GameSystem game,
    ISeasonsSystem seasons)
{
    private const float SecondsBetweenClaims = 10;

    /// <summary>Gems that were won are still on their way.</summary>
    public bool IsClaiming { get; private set; }

    /// <summary>What the account has put aside.</summary>
    public float CachedGemsReward { get; private set; }

    /// <summary>The draw that finds out who comes, if somebody does.</summary>
    public PaxGachaSpinStaticModel? CachedSpinReward { get; private set; }

    /// <summary>One of the two is called once.</summary>
    public void TryAssignRewards(EmergencyController emergency, Action onSuccess, Action onFailure)
    {
        if (Has(emergency, eEmergencyRewardType.TOKENS)) AssignRandomSpin();
        if (Has(emergency, eEmergencyRewardType.GEMS)) world.Loop.Start(() => ReserveGems(onSuccess, onFailure));
        else onSuccess();
    }

    /// <summary>Gems that are still to be fetched are fetched first: the account puts aside only one prize.</summary>
    private async AsyncTask ReserveGems(Action onSuccess, Action onFailure)
    {
        await world.Loop.Until(() => !IsClaiming, scene.Lifetime);
        var call = calls.Create<CallEmergencyReserveGems>();
        var isReserved = await call.Answer();
        CachedGemsReward = isReserved ? call.prizeGems : 0;
        (isReserved ? onSuccess : onFailure)();
    }

    private void AssignRandomSpin()
    {
        var spins = data.spins.Values.OfType<PaxGachaSpinStaticModel>().Where(spin => spin.weight > 0).ToList();
        CachedSpinReward = spins.Count == 0 ? null
            : spins[RandomUtils.GetRandomIndexUsingWeightArray(spins.Select(spin => spin.weight), world.Random)];
    }

    /// <summary>
    /// All that was won; one that fails keeps nobody from the others. An emergency that comes only once comes again if its gems were
    /// refused.
    /// </summary>
    public void ApplyRewards(EmergencyController emergency)
    {
        var rewards = emergency.Model.UnlockedRewards.Select(reward => reward.StaticModel).ToList();
        foreach (var reward in rewards)
        {
            try { Apply(reward); }
            catch (Exception exception) { world.Log.Error(exception, $"The prize {reward.id}"); }
        }
        if (rewards.Exists(reward => reward.resource == eEmergencyRewardType.GEMS)) world.Loop.Start(() => ClaimGems(emergency));
        else Close(emergency);
        game.SaveGame(forceSave: true);
    }

    /// <summary>An emergency that comes only once is done for good when all are served, even if it is started again and ends before that.</summary>
    private static void Close(EmergencyController emergency) => emergency.Model.isFullyCollected |=
        !emergency.Model.StaticModel.repeatable && emergency.RemainingPatientsToHeal == 0;

    private void Apply(EmergencyRewardStaticModel reward)
    {
        switch (reward.resource)
        {
            case eEmergencyRewardType.MONEY:
                effects.AddCurrencyAnimatedFromUiPoint(
                    eResourceType.MONEY, Math.Round(reward.value * currencies.MoneyController.Capacity), Vector2.Zero);
                break;
            case eEmergencyRewardType.SKILL or eEmergencyRewardType.SKILL_CHARGE:
                skills.ClaimConsumable(reward.externalId, (int)reward.value);
                break;
            case eEmergencyRewardType.TOKENS: HireWhoWasDrawn(); break;
            case eEmergencyRewardType.SEASON_POINTS when seasons.IsSeasonActive:
                effects.ShowCurrencyExplosion(eResourceType.SEASON_POINTS);
                seasons.CurrentSeason!.AddSeasonPoints((int)reward.value);
                break;
        }
    }

    /// <summary>Asks until the server answers: the gems stay put aside there.</summary>
    private async AsyncTask ClaimGems(EmergencyController emergency)
    {
        IsClaiming = true;
        try
        {
            var call = calls.Create<CallEmergencyClaimGems>();
            while (!await call.Answer())
            {
                if (call.IsForgotten || call.errorCode != ErrorCodes.ConnectionError) return;
                await world.Loop.Seconds(SecondsBetweenClaims, scene.Lifetime);
                call = calls.Create<CallEmergencyClaimGems>();
            }
            effects.AddCurrencyAnimatedFromUiPoint(eResourceType.GEMS, CachedGemsReward, Vector2.Zero);
            Close(emergency);
            _ = game.SaveGame(forceSave: true);
        }
        finally { IsClaiming = false; }
    }

    /// <summary>At once and for nothing, also into a full roster.</summary>
    private void HireWhoWasDrawn()
    {
        if (CachedSpinReward is not { } spin) return;
        lawyers.CreateLawyersFromGacha(spin.rarity, [new LawyerGachaPrizeModel { json = spin.gacha }]);
        effects.ShowConsumableParticles("staff", 1);
    }

    private static bool Has(EmergencyController emergency, eEmergencyRewardType kind) =>
        emergency.Model.Rewards.Any(reward => reward.StaticModel.resource == kind);
}

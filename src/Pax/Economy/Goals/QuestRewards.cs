using System.Numerics;
using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>
/// What goals and presents give: the first reward of each. Gems are in the account already, all else is handed over once.
/// </summary>
public sealed class QuestRewards(
    HandoverService handover, IResourcesEffectsService effects, PaxGameDynamicModel records, PaxGameStaticModel rows)
{
    public const string Source = "goals", Consumable = "consumable", Trivia = "trivia";

    /// <summary>
    /// For quests that the server has just marked as claimed: each time it does so, also if nothing tells one claim from the next. Gems
    /// only run up at their counter.
    /// </summary>
    public void HandOver(IEnumerable<QuestDynamicModel> quests) => HandOver(quests.Select(quest => GrantOf(quest)));

    internal void HandOver(IEnumerable<Grant> claimed)
    {
        var grants = claimed.Select(grant =>
            handover.IsHandedOver(Source, grant.Id) ? grant with { Id = $"{grant.Id}/{Guid.NewGuid():N}" } : grant).ToList();
        handover.HandOver(grants);
        var gems = grants.SelectMany(grant => grant.Goods)
            .Where(goods => goods.Kind == CurrencyService.GEMS_CURRENCY).Sum(goods => goods.Amount);
        effects.AddCurrencyAnimatedFromUiPoint(eResourceType.GEMS, gems, Vector2.Zero);
    }

    internal IEnumerable<Grant> FindAll() =>
        from id in records.Quests
        let quest = records.GetQuest(id)
        where quest.claimed_start > 0
        select GrantOf(quest);

    /// <param name="drawn">What the server says that it gives. Without an answer, the row tells.</param>
    internal Grant GrantOf(QuestDynamicModel quest, IEnumerable<GachaPrizesModel>? drawn = null)
    {
        var id = $"{quest.id}/{(quest.claimed_start > 0 ? quest.claimed_start : quest.start_time)}";
        if (drawn is not null) return new Grant(Source, id, Goods.From(drawn));
        var row = rows.GetPaxQuest(quest.template_id);
        var kind = row?.reward_resource.At(0, "") ?? "";
        var external = row?.rewardExternalId.At(0, "") ?? "";
        if (kind == Trivia) external = quest.template_id; // The album asks the goal what it tells, and of which breed.
        var goods = new Goods(kind == Consumable ? Goods.Skill : kind, row?.reward_amount.At(0, 0) ?? 0, external);
        return new Grant(Source, id, [goods]);
    }
}

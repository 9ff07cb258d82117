using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>
/// Each prize of a room's level has its place on the way, an amount and a kind, and each piece of furniture a price, and the bonus that its
/// text speaks of.
/// </summary>
internal sealed class ImprovementsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        const string tiers = "tables/improvementTiers.json", pieces = "tables/improvements.json";
        var skills = (report.Read("tables/skills.json") as JObject)?.Properties().Select(skill => $"consumable_{skill.Name}").ToList();
        foreach (var (id, row) in report.Read(tiers) as JObject ?? [])
        {
            var places = row!["progressPrizes"]?.Select(place => (float)place).ToList() ?? [];
            var kinds = row["prizeResource"]?.Select(kind => (string?)kind ?? "").ToList() ?? [];
            if (places.Count != kinds.Count || places.Count != (row["prize"]?.Count() ?? 0))
                report.Fault(tiers, row, $"{id} has prizes without a place, an amount or a kind");
            if (places.Exists(place => place is <= 0 or > 1) || !places.SequenceEqual(places.Distinct().Order()))
                report.Fault(tiers, row, $"The prizes of {id} must lie one after the other, above 0 and up to 1");
            foreach (var kind in kinds)
                if (kind is not (CurrencyService.MONEY_CURRENCY or CurrencyService.TOKEN_CURRENCY or CurrencyService.GEMS_CURRENCY)
                    && skills?.Contains(kind) == false)
                    report.Fault(tiers, row, $"{id} has the unknown prize {kind}");
        }
        foreach (var (id, row) in report.Read(pieces) as JObject ?? [])
        {
            if (row!["forcedPrices"] is not JArray { Count: > 0 })
                report.Fault(pieces, row, $"{id} has no price: [0] as its forcedPrices leaves it to initialPrice");
            var promised = ((string?)row["descriptionKey"] ?? "").Replace("IM_", "");
            var given = (string?)row["statisticId"];
            if (BonusNames.Parse(promised) != eBonusType.UNKNOWN && promised != given)
                report.Fault(pieces, row, $"{id} speaks of {promised}, but gives {given}");
        }
    }
}

using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Checks that each tier's prizes are complete, and each piece of furniture has a price and the bonus that its text describes.</summary>
internal sealed class ImprovementsCheck : IContentCheck
{
    private static readonly string[] s_currencies = [CurrencyService.MONEY_CURRENCY, CurrencyService.TOKEN_CURRENCY, CurrencyService.GEMS_CURRENCY];

    public void Run(ContentReport report)
    {
        string[] prizes = [.. s_currencies, .. report.RowsOf("skills").Select(skill => ImprovementPrizes.ConsumablePrefix + skill.Name)];
        foreach (var tier in report.RowsOf("improvementTiers")) CheckPrizes(report, tier, prizes);
        foreach (var piece in report.RowsOf("improvements"))
        {
            if (piece.Value["forcedPrices"] is not JArray { Count: > 0 })
                report.Refuse("improvements", piece, "forcedPrices", "a list of prices, or [0] for the price in initialPrice");

            // IM_WORK_SPEED describes the bonus WORK_SPEED. Other texts describe none.
            var describedBonus = ((string?)piece.Value["descriptionKey"] ?? "").Replace("IM_", "");
            if (BonusNames.Parse(describedBonus) != eBonusType.UNKNOWN && describedBonus != (string?)piece.Value["statisticId"])
                report.Refuse("improvements", piece, "statisticId", $"{describedBonus}, which descriptionKey describes");
        }
    }

    private static void CheckPrizes(ContentReport report, JProperty tier, string[] known)
    {
        report.CheckLengths("improvementTiers", tier, "progressPrizes", "prizeResource", "prize");
        var shares = ContentTables.ValuesIn(tier.Value["progressPrizes"]).Select(share => (float)share).ToList();
        if (shares.Exists(share => share is <= 0 or > 1) || !shares.SequenceEqual(shares.Distinct().Order()))
            report.Refuse("improvementTiers", tier, "progressPrizes", "rising numbers above 0 and up to 1");
        foreach (var prize in ContentTables.ValuesIn(tier.Value["prizeResource"]))
            if (!known.Contains((string?)prize)) report.Refuse("improvementTiers", prize, $"one of {string.Join(", ", known)}");
    }
}

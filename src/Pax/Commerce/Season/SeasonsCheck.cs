using Autofac;
using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>Checks that prizes of seasons have known types and alternate between premium and free, and that cases have known controllers.</summary>
internal sealed class SeasonsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var season in report.RowsOf("seasons"))
        {
            foreach (var type in ContentTables.ValuesIn(season.Value["prize_types"]))
                if (!Enum.GetNames<ePrizeType>().Contains($"{type}".ToUpperInvariant()))
                    report.Refuse("seasons", type, $"one of {string.Join(", ", Enum.GetNames<ePrizeType>())}");
            foreach (var (prizeIndex, isPremium) in ContentTables.ValuesIn(season.Value["is_premium_prize"]).Index())
            {
                if (SeasonPrizeModel.FindFault(prizeIndex, (bool)isPremium) is null) continue;
                var expected = (bool)isPremium ? "false" : "true";
                report.Refuse("seasons", isPremium, $"{expected}, since each premium prize is followed by a free one");
            }
        }

        using var features = GameModule.BuildAll();
        var kinds = features.Resolve<IEnumerable<CaseKind>>().Select(kind => kind.Name).ToHashSet();
        foreach (var row in report.RowsOf("cases"))
            if (row.Value["Controller"] is { } kind && !kinds.Contains($"{kind}"))
                report.Refuse("cases", kind, $"one with a {nameof(CaseKind)} in a module: {string.Join(", ", kinds.Order())}");
    }
}

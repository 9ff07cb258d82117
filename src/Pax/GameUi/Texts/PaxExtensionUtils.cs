using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Numbers as the player reads them.</summary>
public static class PaxExtensionUtils
{
    /// <summary>A sum of coins, which are always whole.</summary>
    public static string ToMoney(this double value, ITexts texts) => value < 100
        ? value.ToDotSeparated("N0") : value.ToShortUnitWithUnits(texts);

    /// <summary>What stands behind coins that are about to come, if not all of them fit; else nothing.</summary>
    public static string TellWhatFits(this ITexts texts, double fits, double amount) =>
        fits >= amount ? "" : $"{Theme.Bad.Tag} · {texts.TellWhatFits(fits)}</color>";

    public static string TellWhatFits(this ITexts texts, double fits) =>
        string.Format(texts.Get("UI_QUEST_FITS", "UI"), Math.Floor(fits).ToDotSeparated("N0"));

    /// <summary>At most so many decimals. Those that are zero are left out.</summary>
    public static string ToDotSeparatedOptionalDecimals(this float value, int numberOfDecimals) =>
        value.ToDotSeparated(GetOptionalDecimalsFormat(numberOfDecimals));

    public static string ToDotSeparatedOptionalDecimals(this double value, int numberOfDecimals) =>
        value.ToDotSeparated(GetOptionalDecimalsFormat(numberOfDecimals));

    private static string GetOptionalDecimalsFormat(int numberOfDecimals) =>
        numberOfDecimals < 1 ? "#,0" : "#,0." + new string('#', numberOfDecimals);
}

using System.Runtime.InteropServices;

namespace Torvane.Core.Game.Utils;

public static class LanguageUtil
{
    /// <summary>In English. The program runs without culture data of the machine.</summary>
    private static readonly Dictionary<string, string> s_names = new()
    {
        ["ar"] = "Arabic", ["bg"] = "Bulgarian", ["ca"] = "Catalan", ["cs"] = "Czech", ["da"] = "Danish", ["de"] = "German",
        ["el"] = "Greek", ["es"] = "Spanish", ["et"] = "Estonian", ["eu"] = "Basque", ["fi"] = "Finnish", ["fr"] = "French",
        ["he"] = "Hebrew", ["hi"] = "Hindi", ["hu"] = "Hungarian", ["id"] = "Indonesian", ["is"] = "Icelandic",
        ["it"] = "Italian", ["ja"] = "Japanese", ["ko"] = "Korean", ["lt"] = "Lithuanian", ["lv"] = "Latvian",
        ["nb"] = "Norwegian", ["nl"] = "Dutch", ["nn"] = "Norwegian", ["no"] = "Norwegian", ["pl"] = "Polish",
        ["pt"] = "Portuguese", ["ro"] = "Romanian", ["ru"] = "Russian", ["sk"] = "Slovak", ["sl"] = "Slovenian",
        ["sv"] = "Swedish", ["th"] = "Thai", ["tr"] = "Turkish", ["uk"] = "Ukrainian", ["vi"] = "Vietnamese", ["zh"] = "Chinese",
    };

    /// <summary>The machine's language in two letters, as "es"; the runtime itself starts without any.</summary>
    public static string GetDeviceLanguage()
    {
        var locale = OperatingSystem.IsWindows() ? WindowsLocale() : new[] { "LC_ALL", "LC_MESSAGES", "LANG" }
            .Select(Environment.GetEnvironmentVariable)
            .FirstOrDefault(value => !string.IsNullOrEmpty(value));
        var language = (locale ?? "").Split('_', '-', '.', '@')[0].ToLowerInvariant();
        return language.Length == 2 ? language : "en";
    }

    /// <summary>The game's language for someone who speaks that one.</summary>
    public static string GetLanguageCode(string language) => language switch
    {
        "es" or "ca" or "eu" => "ES",
        "fr" => "FR",
        "de" => "DE",
        _ => "EN",
    };

    /// <summary>As servers want to hear it; English for one that isn't known here.</summary>
    public static string GetLanguageName(string language) => s_names.GetValueOrDefault(language, "English");

    /// <summary>The language in which Windows itself speaks: dates and numbers may follow another one.</summary>
    private static string WindowsLocale()
    {
        var name = new char[85];
        return new string(name, 0, Math.Max(0, LCIDToLocaleName(GetUserDefaultUILanguage(), name, name.Length, 0) - 1));
    }

    [DllImport("kernel32")]
    private static extern ushort GetUserDefaultUILanguage();

    [DllImport("kernel32", CharSet = CharSet.Unicode)]
    private static extern int LCIDToLocaleName(uint language, [Out] char[] name, int size, uint options);
}

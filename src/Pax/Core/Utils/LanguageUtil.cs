using System.Runtime.InteropServices;

namespace Torvane.Core.Game.Utils;

public static class LanguageUtil
{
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

    /// <summary>As servers want to hear it.</summary>
    public static string GetLanguageName(string code) => code switch
    {
        "ES" => "Spanish",
        "FR" => "French",
        "DE" => "German",
        _ => "English",
    };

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

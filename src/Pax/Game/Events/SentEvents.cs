using System.Reflection;

namespace Torvane.Pax.Game;

/// <summary>
/// Finds out which <see cref="GuideEvents"/> the game sends: those in methods of <see cref="GameplayEventsListener"/> that other code calls.
/// Searches the compiled code, in which a number, the metadata token, stands for each method and each string.
/// </summary>
internal static class SentEvents
{
    private const BindingFlags All =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static HashSet<string> Find()
    {
        var codeOfGame = typeof(SentEvents).Assembly.GetTypes()
            .SelectMany(type => type.GetMembers(All)).OfType<MethodBase>().Select(CodeOf).ToList();
        return [.. typeof(GameplayEventsListener).GetMethods(All).Where(IsCalled).SelectMany(FindTexts)];

        bool IsCalled(MethodInfo method) =>
            IsInCode(method) || typeof(IGameplayEventsListener).GetMethod(method.Name) is { } declared && IsInCode(declared);

        bool IsInCode(MethodInfo method)
        {
            var token = BitConverter.GetBytes(method.MetadataToken);
            return codeOfGame.Exists(code => code.AsSpan().IndexOf(token) >= 0);
        }
    }

    /// <summary>The string constants that a method uses.</summary>
    private static IEnumerable<string> FindTexts(MethodInfo method)
    {
        const byte loadString = 0x72, endOfStringToken = 0x70;
        var code = CodeOf(method);
        for (var i = 0; i + 4 < code.Length; i++)
            if (code[i] == loadString && code[i + 4] == endOfStringToken)
                yield return method.Module.ResolveString(BitConverter.ToInt32(code, i + 1));
    }

    private static byte[] CodeOf(MethodBase method) => method.GetMethodBody()?.GetILAsByteArray() ?? [];
}

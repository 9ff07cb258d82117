using System.Text.RegularExpressions;

namespace Torvane.Core.Game.Utils.ExtensionMethods
{
    public static partial class StringExtensions
    {
        /// <summary>The member of that name, also when the text is in the other case; never a number.</summary>
        public static T ToEnum<T>(this string? strEnumValue, T defaultValue) where T : struct, Enum
        {
            if (strEnumValue is null) return defaultValue;
            foreach (var name in new[] { strEnumValue, strEnumValue.ToUpperInvariant(), strEnumValue.ToLowerInvariant() })
                if (Enum.IsDefined(typeof(T), name)) return Enum.Parse<T>(name);
            return defaultValue;
        }

        /// <summary>"BigRed dog" gives "Big_Red_dog".</summary>
        public static string ToDashSeparated(this string text) => WordStart().Replace(text, "_");

        [GeneratedRegex(@"(?<=\p{Ll})(?=\p{Lu}.)|(?<=.)\s(?=.)", RegexOptions.Singleline)]
        private static partial Regex WordStart();
    }
}

namespace Torvane.Oro.Utils
{
    /// <summary>Upper-case identifiers as words joined together.</summary>
    public static partial class StringUtils
    {
        /// <summary>"PET_TYPE_A" gives "petTypeA".</summary>
        public static string ToCamelCase(this string s)
        {
            var words = string.Concat(s.Split('_').Select(word => Capitals().Replace(word, Lowered)));
            return char.ToLowerInvariant(words[0]) + words[1..];
        }

        /// <summary>"PET_TYPE_A" gives "PetTypeA".</summary>
        public static string ToPascalCase(this string s)
        {
            var words = s.ToCamelCase();
            return char.ToUpperInvariant(words[0]) + words[1..];
        }

        private static string Lowered(Match run) =>
            run.Groups[1].Value + run.Groups[2].Value.ToLowerInvariant() + run.Groups[3].Value;

        [GeneratedRegex("([A-Z])([A-Z]+)($|[A-Z])")]
        private static partial Regex Capitals();
    }
}

using System.Globalization;
using Pax.Engine;
using Torvane;

namespace Pax.Desktop;

/// <summary>What the command line asks for.</summary>
public sealed record PlayOptions
{
    private const int LongestSide = 4096;

    public int Width { get; init; } = 540;
    public int Height { get; init; } = 960;

    /// <summary>Otherwise the window is as the player left it, and at first as large as the screen allows.</summary>
    public bool HasSize { get; init; }

    /// <summary>Plays by itself for <see cref="Seconds"/>, or until what it shall show is there, saves that as a PNG and ends.</summary>
    public string? Picture { get; init; }
    public double? Seconds { get; init; }

    /// <summary>What a picture shall show isn't there yet.</summary>
    public Func<World, bool> IsComing { get; init; } = PaxGame.IsStarting;

    /// <summary>Guides that count as done, or "all", to look at a later state of the game.</summary>
    public IReadOnlyList<string> Done { get; init; } = [];

    /// <summary>For this time, as "ES", whichever the player has chosen.</summary>
    public string? Language { get; init; }

    /// <summary>Draws without a graphics card.</summary>
    public bool Software { get; init; }

    /// <summary>Off for measuring: smooth pictures take longer where there is no graphics card.</summary>
    public bool IsSmooth { get; init; } = true;

    /// <summary>60 pictures a second and no more.</summary>
    public bool IsUnhurried { get; init; } = true;

    /// <summary>Switches on what only developers may do.</summary>
    public bool IsDevelopment { get; init; }

    /// <summary>Whatever is no option, in order.</summary>
    public IReadOnlyList<string> Names { get; init; } = [];

    /// <exception cref="ArgumentException">With a sentence for the player.</exception>
    public static PlayOptions Parse(string[] arguments)
    {
        var options = new PlayOptions();
        var names = new List<string>();
        for (var i = 0; i < arguments.Length; i++)
        {
            string Value() => ++i < arguments.Length ? arguments[i] : throw new ArgumentException($"{arguments[i - 1]} needs a value.");
            switch (arguments[i])
            {
                case "--picture": options = options with { Picture = Value() }; break;
                case "--seconds": options = options with { Seconds = Number(Value()) }; break;
                case "--done": options = options with { Done = Value().Split(',') }; break;
                case "--language": options = options with { Language = Value().ToUpperInvariant() }; break;
                case "--development": options = options with { IsDevelopment = true }; break;
                case "--software": options = options with { Software = true }; break;
                case "--size":
                    if (Value().Split('x') is not [var width, var height]) throw new ArgumentException("--size reads like 540x960.");
                    options = options with { Width = Side(width), Height = Side(height), HasSize = true };
                    break;
                case ['-', ..] unknown: throw NoOption(unknown);
                default: names.Add(arguments[i]); break;
            }
        }
        return options with { Names = names };
    }

    public static ArgumentException NoOption(string word) => new(
        $"There is no option {word}, only --picture FILE, --seconds N, --size 540x960, --done INTRO,NEEDS, --language ES, --development "
        + "and --software.");

    /// <summary>Larger ones end the window library, and the program with it.</summary>
    private static int Side(string text) => Number(text) is >= 1 and <= LongestSide and var side
        ? (int)side : throw new ArgumentException($"--size goes from 1x1 to {LongestSide}x{LongestSide}.");

    private static double Number(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out var number) && number >= 0
            ? number : throw new ArgumentException($"{text} is no number.");
}

using System.Numerics;

namespace Torvane.UI;

/// <summary>What a word in a script names. The check of all scripts looks the names up before anybody plays them.</summary>
public enum eScriptName
{
    /// <summary>An element of the interface or the city, or a person that an earlier line has named.</summary>
    Target,

    /// <summary>A name for the person who comes with this line. Later lines use it as a <see cref="Target"/>.</summary>
    Newcomer,

    /// <summary>A text of the sheet DIALOG.</summary>
    Speech,
    Speaker, Face, Effect, Picture, Event,
}

/// <summary>
/// The words of one line of a script. Its command reads each word by its place, where 0 is the command itself. Words that are wrong or
/// that no one has read are <see cref="Faults"/>: the game ignores them, and the check of all scripts reports them.
/// </summary>
public sealed class ScriptLine(string[] words)
{
    /// <summary>Fills the place of an optional word that is left out, so that later words keep theirs.</summary>
    public const string Nothing = "_";

    /// <summary>Whether the command has read each word, and whether it was read as a flag, which has no place of its own.</summary>
    private readonly bool[] _isTaken = new bool[words.Length], _isFlag = new bool[words.Length];
    private readonly List<string> _faults = [];
    private readonly List<(eScriptName Kind, string Word)> _names = [];

    public int Count => words.Length;

    /// <summary>All words that are names, in the order in which the command has read them.</summary>
    public IReadOnlyList<(eScriptName Kind, string Word)> Names => _names;

    /// <summary>What is wrong with the line. Complete once the command has read it.</summary>
    public IEnumerable<string> Faults => _faults.Concat(words.Where((word, place) => place > 0 && !_isTaken[place] && word != Nothing)
        .Select(word => word == "" ? "There are two spaces in a row, or one at the end" : $"{words[0]} takes no {word} at that place"));

    /// <summary>The word at a place that must not be empty.</summary>
    /// <param name="what">What belongs there, for the message of the exception.</param>
    /// <exception cref="FormatException">The word is missing.</exception>
    public string Need(int place, string what, eScriptName? kind = null) =>
        place < words.Length && words[place] != "" ? Take(place, kind) : throw new FormatException($"{words[0]} needs {what}");

    /// <summary>The exception for a word that the command can't use.</summary>
    /// <param name="allowed">What belongs there, as "SHOW or HIDE".</param>
    public FormatException Refuse(string word, string allowed) => new(Describe(word, allowed));

    private string Describe(string word, string allowed) => word == ""
        ? $"{words[0]} needs {allowed}, but there are two spaces in a row"
        : $"{words[0]} needs {allowed} in place of {word}";

    /// <summary>The word at a place. Null if it is left out or was read as a flag.</summary>
    public string? Find(int place, eScriptName? kind = null) =>
        place < words.Length && !_isFlag[place] && words[place] != Nothing ? Take(place, kind) : null;

    /// <summary>Whether this flag stands at a place. If so, <see cref="Find"/> skips it there.</summary>
    public bool Is(int place, string flag)
    {
        if (place >= words.Length || words[place] != flag) return false;
        _isFlag[place] = true;
        _isTaken[place] = true;
        return true;
    }

    /// <summary>
    /// Whether the line has this flag at any place. Ask for flags before the words with a place, or one of those could be read as a flag.
    /// </summary>
    public bool Has(string flag)
    {
        var has = false;
        for (var place = 1; place < words.Length; place++) has |= Is(place, flag);
        return has;
    }

    /// <summary>All words from a place on.</summary>
    public string[] FindAll(int from, eScriptName? kind = null) =>
        [.. Enumerable.Range(from, Math.Max(0, words.Length - from)).Select(place => Take(place, kind))];

    /// <summary>All words after a flag, which must be the last ones of the line. Empty without the flag.</summary>
    public string[] FindAllAfter(string flag, eScriptName kind)
    {
        var from = Array.IndexOf(words, flag);
        if (from < 0) return [];
        Array.Fill(_isFlag, true, from, words.Length - from);
        Take(from, null);
        return FindAll(from + 1, kind);
    }

    /// <summary>The number at a place; 0 if the word is left out or is no number.</summary>
    /// <param name="without">The number for a line that ends before this place.</param>
    public float Number(int place, float without = 0)
    {
        if (place >= words.Length) return without;
        if (Find(place) is not { } word) return 0;
        if (!TxtCommandBase.TryParseFloat(word, out var number)) _faults.Add(Describe(word, "a number"));
        return number;
    }

    /// <summary>The whole number at a place; 0 if the word is left out or is no whole number.</summary>
    public int Integer(int place)
    {
        if (Find(place) is not { } word) return 0;
        if (!int.TryParse(word, out var number)) _faults.Add(Describe(word, "a whole number"));
        return number;
    }

    /// <summary>The three numbers at a place, written as (1,2,3) without spaces; all 0 if the word is left out.</summary>
    public Vector3 Offset(int place)
    {
        if (Find(place) is not { } word) return default;
        CheckNumbers(word, count: 3, "3 numbers, as (1,2,3),");
        return TxtCommandBase.ParseToVector3(word);
    }

    /// <summary>The two numbers at a place, written as (1,2) without spaces.</summary>
    /// <exception cref="FormatException">The word is missing.</exception>
    public Vector2 FlatOffset(int place)
    {
        var word = Need(place, "an offset");
        CheckNumbers(word, count: 2, "2 numbers, as (1,2),");
        return TxtCommandBase.ParseToVector2(word);
    }

    private void CheckNumbers(string word, int count, string allowed)
    {
        var numbers = TxtCommandBase.GetVectorNumbers(word);
        if (numbers.Length != count || !Array.TrueForAll(numbers, number => TxtCommandBase.TryParseFloat(number, out _)))
            _faults.Add(Describe(word, allowed));
    }

    private string Take(int place, eScriptName? kind)
    {
        _isTaken[place] = true;
        if (kind is { } named) _names.Add((named, words[place]));
        return words[place];
    }
}

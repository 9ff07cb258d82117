using System.Numerics;

namespace Torvane.UI;

/// <summary>What a word of a script names, so that it can be looked up before anybody plays it.</summary>
public enum eScriptName
{
    /// <summary>An element of the interface or the city, or somebody whom a line before has named.</summary>
    Target,

    /// <summary>Whoever comes with this line. The next ones know him by it.</summary>
    Newcomer,

    /// <summary>A line of the sheet DIALOG.</summary>
    Speech,
    Speaker, Face, Effect, Picture, Event,
}

/// <summary>
/// The words of one line. Its command takes each for what it is. Whatever can't be read so, or is left over, is carried out as well as it
/// can be in play, and is a fault when all content is checked.
/// </summary>
/// <param name="words">The command's own comes first.</param>
public sealed class ScriptLine(string[] words)
{
    /// <summary>Stands where a word could, but none is wanted.</summary>
    public const string Nothing = "_";

    private readonly bool[] _isTaken = new bool[words.Length], _isFlag = new bool[words.Length];
    private readonly List<string> _faults = [];
    private readonly List<(eScriptName Kind, string Word)> _names = [];

    public int Count => words.Length;

    /// <summary>Which of the words are names, and of what, in the order in which they were read.</summary>
    public IReadOnlyList<(eScriptName Kind, string Word)> Names => _names;

    public IEnumerable<string> Faults => _faults.Concat(words.Where((word, place) => place > 0 && !_isTaken[place] && word != Nothing)
        .Select(word => word == "" ? "There is a space too many" : $"{words[0]} knows no {word} there"));

    /// <exception cref="FormatException">It is missing.</exception>
    public string Need(int place, string what, eScriptName? kind = null) =>
        place < words.Length && words[place] != "" ? Take(place, kind) : throw new FormatException($"{words[0]} needs {what}");

    /// <summary>Null where there is none.</summary>
    public string? Find(int place, eScriptName? kind = null) =>
        place < words.Length && !_isFlag[place] && words[place] != Nothing ? Take(place, kind) : null;

    public bool Is(int place, string word)
    {
        var isSo = place < words.Length && words[place] == word;
        if (isSo) _isFlag[place] = _isTaken[place] = true;
        return isSo;
    }

    /// <summary>
    /// Whether the line has that word, wherever it stands. Ask for such words first, or one of them may be taken for a word that has a
    /// place of its own.
    /// </summary>
    public bool Has(string flag)
    {
        var has = false;
        for (var place = 1; place < words.Length; place++) has |= Is(place, flag);
        return has;
    }

    /// <summary>All words from that place on.</summary>
    public string[] FindAll(int from, eScriptName? kind = null) =>
        [.. Enumerable.Range(from, Math.Max(0, words.Length - from)).Select(place => Take(place, kind))];

    /// <summary>All that follow this word, if it is there. None of them has a place of its own.</summary>
    public string[] FindAllAfter(string flag, eScriptName kind)
    {
        var from = Array.IndexOf(words, flag);
        if (from < 0) return [];
        Array.Fill(_isFlag, true, from, words.Length - from);
        Take(from, null);
        return FindAll(from + 1, kind);
    }

    /// <summary>What isn't a number is 0.</summary>
    public float Number(int place, float without = 0)
    {
        if (place >= words.Length) return without;
        if (Find(place) is not { } word) return 0;
        if (!TxtCommandBase.TryParseFloat(word, out var number)) _faults.Add($"{word} is no number");
        return number;
    }

    public int Integer(int place)
    {
        if (Find(place) is not { } word) return 0;
        if (!int.TryParse(word, out var number)) _faults.Add($"{word} is no whole number");
        return number;
    }

    /// <summary>Written as (1,2,3): without a space, or it would be two words.</summary>
    public Vector3 Offset(int place)
    {
        if (Find(place) is not { } word) return default;
        CheckNumbers(word, count: 3);
        return TxtCommandBase.ParseToVector3(word);
    }

    public Vector2 FlatOffset(int place)
    {
        var word = Need(place, "an offset");
        CheckNumbers(word, count: 2);
        return TxtCommandBase.ParseToVector2(word);
    }

    private void CheckNumbers(string word, int count)
    {
        var numbers = TxtCommandBase.GetVectorNumbers(word);
        if (numbers.Length != count || !Array.TrueForAll(numbers, number => TxtCommandBase.TryParseFloat(number, out _)))
            _faults.Add($"{word} isn't {count} numbers, as (1,{(count == 2 ? "2" : "2,3")})");
    }

    private string Take(int place, eScriptName? kind)
    {
        _isTaken[place] = true;
        if (kind is { } named) _names.Add((named, words[place]));
        return words[place];
    }
}

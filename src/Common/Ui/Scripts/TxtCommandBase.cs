using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Torvane.UI;

/// <summary>
/// Base class of script commands. The <see cref="TxtCommandEngine"/> creates an instance for each line of a script and lets it read the line. It
/// calls <see cref="Process"/> once, and <see cref="OnFinish"/> when the script ends.
/// </summary>
public abstract class TxtCommandBase
{
    /// <summary>What the player can tap while a command runs.</summary>
    public enum eLockType
    {
        /// <summary>The player can tap nothing.</summary>
        Lock,

        /// <summary>The player can tap only the background of the dialog, to go on to its next line.</summary>
        Background,

        /// <summary>The player can tap the same as during the previous command.</summary>
        None,
    }

    /// <summary>Number of the command's line in the script, from 1.</summary>
    public int LineNumber { get; internal set; }
    public virtual eLockType BlockType => eLockType.Lock;

    /// <summary>
    /// Whether the player has left the menu that the script is about. The script then ends early, without counting as completed, and may start again.
    /// </summary>
    public bool HasPlayerLeft { get; protected set; }

    /// <summary>Carries out the command, over several frames if necessary. The next command begins when this iterator ends.</summary>
    public abstract IEnumerator Process();

    /// <summary>The words of the command's line; null until <see cref="Parse"/> has read them.</summary>
    public ScriptLine? Words { get; private set; }

    /// <summary>Reads what the line says after the name of the command. Commands without such words needn't override this.</summary>
    /// <exception cref="FormatException">A word is missing or wrong, and the command can't do without it. The script skips this line.</exception>
    public virtual void Parse(string line) => Read(line);

    /// <summary>Called for each command when the script ends, also for those that didn't run.</summary>
    public virtual void OnFinish() { }

    /// <summary>Splits a line at each space and removes all braces. Two spaces in a row result in an empty word.</summary>
    public static string[] GetParsedLine(string line) => line.Replace("{", "").Replace("}", "").Split(' ');

    protected ScriptLine Read(string line) => Read(GetParsedLine(line));
    protected ScriptLine Read(string[] words) => Words = new ScriptLine(words);

    public static bool TryParseFloat(string text, out float value) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);

    /// <summary>Reads two numbers that are written as (1,2). Logs a warning and returns zeros if that is impossible.</summary>
    public static Vector2 ParseToVector2(string field)
    {
        if (GetVectorNumbers(field) is [var x, var y, ..]
            && TryParseFloat(x, out var right) && TryParseFloat(y, out var up)) return new Vector2(right, up);
        Debug.LogWarning($"Invalid Vector2 parse from field: {field}");
        return default;
    }

    /// <summary>Reads three numbers that are written as (1,2,3). Returns zeros if that is impossible.</summary>
    public static Vector3 ParseToVector3(string field) =>
        GetVectorNumbers(field) is [var x, var y, var z, ..] && TryParseFloat(x, out var right)
            && TryParseFloat(y, out var up) && TryParseFloat(z, out var forward) ? new Vector3(right, up, forward) : default;

    internal static string[] GetVectorNumbers(string field) => field.Replace("(", "").Replace(")", "").Split(',');
}

/// <summary>Gets the events that the game sends to scripts. Implemented by the commands that wait for one.</summary>
public interface ITxtEventReceiver { void OnEvent(string eventName); }

using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Torvane.UI;

/// <summary>
/// One line of a script. It is made for its line, reads it, does its work once over as many frames as that takes, and is told
/// when the script ends.
/// </summary>
public abstract class TxtCommandBase
{
    public enum eLockType
    {
        /// <summary>Nothing can be tapped.</summary>
        Lock,

        /// <summary>Only the dialog's background, which goes on.</summary>
        Background,

        /// <summary>As the last line left it.</summary>
        None,
    }

    public int LineNumber { get; internal set; }
    public virtual eLockType BlockType => eLockType.Lock;

    /// <summary>
    /// The player has left what the script is about. Its next lines would make no sense to him, so it has to begin anew.
    /// </summary>
    public bool HasLostPlayer { get; protected set; }

    public abstract IEnumerator Process();

    /// <summary>What its line says, once it has been read.</summary>
    public ScriptLine? Words { get; private set; }

    /// <summary>Takes from the line all that belongs there. Without words of its own, a command has no need of it.</summary>
    /// <exception cref="FormatException">Something is missing: the line is dropped.</exception>
    public virtual void Parse(string line) => Read(line);

    public virtual void OnFinish() { }

    /// <summary>Two spaces have an empty field between them; braces only help the eye.</summary>
    public static string[] GetParsedLine(string line) => line.Replace("{", "").Replace("}", "").Split(' ');

    protected ScriptLine Read(string line) => Read(GetParsedLine(line));
    protected ScriptLine Read(string[] words) => Words = new ScriptLine(words);

    public static bool TryParseFloat(string text, out float value) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);

    /// <summary>Written as (1,2): without a space, or it would be two fields.</summary>
    public static Vector2 ParseToVector2(string field)
    {
        if (GetVectorNumbers(field) is [var x, var y, ..]
            && TryParseFloat(x, out var right) && TryParseFloat(y, out var up)) return new Vector2(right, up);
        Debug.LogWarning($"Invalid Vector2 parse from field: {field}");
        return default;
    }

    public static Vector3 ParseToVector3(string field) =>
        GetVectorNumbers(field) is [var x, var y, var z, ..] && TryParseFloat(x, out var right)
            && TryParseFloat(y, out var up) && TryParseFloat(z, out var forward) ? new Vector3(right, up, forward) : default;

    internal static string[] GetVectorNumbers(string field) => field.Replace("(", "").Replace(")", "").Split(',');
}

/// <summary>Hears what happens in the game while it waits for it.</summary>
public interface ITxtEventReceiver { void OnEvent(string eventName); }

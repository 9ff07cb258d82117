using System.Globalization;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>The command `--life FOLDER HOURS`: lets a simulated player play, and saves his game, so that a person can continue it.</summary>
internal static class Life
{
    /// <summary>Plays a new game that ends at the present time, and saves it. Returns 1 if errors were logged, otherwise 0.</summary>
    /// <param name="home">Folder for the save. XDG_DATA_HOME has to name it when the game is started.</param>
    /// <param name="hours">Hours to play, without those between sessions.</param>
    public static int Simulate(string home, string hours)
    {
        if (!double.TryParse(hours, CultureInfo.InvariantCulture, out var played) || played <= 0)
            throw new ArgumentException($"--life needs a number of hours above 0, such as 40, not \"{hours}\".");
        var folder = Path.Combine(Path.GetFullPath(home), "Pax");
        if (Directory.Exists(folder)) throw new InvalidOperationException($"{folder} already exists and may contain a save. Choose another folder.");
        var habits = new Habits { HasGuides = true };
        var now = DateTime.UtcNow;
        using var player = new Player(habits, new WorldOptions
        {
            StartUtc = now.AddHours(-played - HoursAway(habits, played)),
            LocalOffset = TimeZoneInfo.Local.GetUtcOffset,
            DataFolder = folder,
        });
        var errors = 0;
        player.Log.Line += (level, text) =>
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.Error.WriteLine(text);
        };
        for (var hour = 1; hour < played; hour++)
        {
            player.PlayUntil(hour * 60);
            PrintProgress(hour);
        }
        player.PlayUntil(played * 60);
        player.Quit();
        PrintProgress(played);
        return errors == 0 ? 0 : 1;

        void PrintProgress(double hours) =>
            Console.WriteLine($"Hour {hours} of {played}: day {player.Day}, {player.Stars} stars, reputation {player.Reputation}");
    }

    /// <summary>Hours between all sessions that this many hours of play need.</summary>
    private static double HoursAway(Habits habits, double played)
    {
        var pauses = (int)Math.Ceiling(played * 60 / habits.SessionMinutes) - 1;
        return Enumerable.Range(0, pauses).Sum(pause => habits.HoursAway[pause % habits.HoursAway.Length]);
    }
}

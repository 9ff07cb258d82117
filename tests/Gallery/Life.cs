using System.Globalization;
using Pax.Engine;

namespace Pax.Gallery;

/// <summary>A practice that the simulated player has brought on, for people to play on from there.</summary>
internal static class Life
{
    /// <summary>Its last hour ends now, as if the player had just closed the window.</summary>
    /// <param name="home">What XDG_DATA_HOME then names.</param>
    public static int Leave(string home, string hours)
    {
        if (!double.TryParse(hours, CultureInfo.InvariantCulture, out var played) || played <= 0)
            throw new ArgumentException($"{hours} is no number of hours.");
        var folder = Path.Combine(Path.GetFullPath(home), "Pax");
        if (Directory.Exists(folder)) throw new InvalidOperationException($"Somebody plays in {home} already.");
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
        player.PlayUntil(played * 60);
        player.Quit();
        Console.WriteLine($"Day {player.Day}, {player.Stars} stars, reputation {player.Reputation}");
        return errors == 0 ? 0 : 1;
    }

    private static double HoursAway(Habits habits, double played)
    {
        var pauses = (int)Math.Ceiling(played * 60 / habits.Sitting) - 1;
        return Enumerable.Range(0, pauses).Sum(pause => habits.HoursAway[pause % habits.HoursAway.Length]);
    }
}

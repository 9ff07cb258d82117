namespace Torvane.Zones;

/// <summary>A kind of zone. Entry i of each list is for level i + 1, and the last one for all levels above.</summary>
public class ZoneStaticModel
{
    public string id = "";
    public string zoneType = "";
    public int maxLevel;

    /// <summary>Seconds of building; 0 builds at once.</summary>
    public float[] buildDuration = [];

    /// <summary>Seconds that one piece of work takes.</summary>
    public float[] jobDuration = [];
    public int[] visualLevels = [];

    /// <summary>The game shows the zone itself when it was loaded.</summary>
    public bool manualLoad;
}

public class ZoneModel(string id, ZoneStaticModel template)
{
    public const int NOT_BUILT_LEVEL = 0;

    public readonly string id = id;
    public readonly ZoneStaticModel template = template;
    public int level = NOT_BUILT_LEVEL;

    public float GetBuildDuration(int level) => GetValueFromArray(template.buildDuration, level);
    public float GetJobDuration(int level) => GetValueFromArray(template.jobDuration, level);

    /// <summary>What a list of the template holds for a level: nothing for one that isn't built.</summary>
    public static T? GetValueFromArray<T>(T[]? array, int level) =>
        array is null or [] || level == NOT_BUILT_LEVEL ? default : array[Math.Clamp(level - 1, 0, array.Length - 1)];
}

namespace torvane;

/// <summary>The library's entry, for hosts that start each library. This one is ready as it is.</summary>
public static class BuildReferences
{
    public static void Main() { }

    public static void main() { }
}

namespace torvane;

/// <summary>Entry point of the library, for hosts that call one in each library. Does nothing, since this library needs no start.</summary>
public static class BuildReferences
{
    public static void Main() { }

    public static void main() { }
}

namespace torvane;

/// <summary>The entry that every library of ours offers to its host. This one has nothing to start.</summary>
public static class BuildReferences
{
    public static void Main() { }

    public static void main() { }
}

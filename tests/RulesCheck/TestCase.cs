namespace torvane.test;

/// <summary>Base class for examples of the rules. Each method whose name begins with "test" is an example.</summary>
public abstract class TestCase
{
    /// <summary>Runs before each case.</summary>
    public abstract void setup();

    protected static string Fixture(string file) => File.ReadAllText(Path.Combine(AppContext.BaseDirectory, file));

    protected static void True(bool result) => Equal(true, result);

    protected static void False(bool result) => Equal(false, result);

    protected static void Equal<T>(T expected, T actual)
    {
        if (!EqualityComparer<T>.Default.Equals(expected, actual))
            throw new FailedAssertion($"expected {expected}, got {actual}");
    }
}

public sealed class FailedAssertion(string message) : Exception(message);

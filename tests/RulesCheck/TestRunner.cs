/*
 * Finds the public methods whose names begin with "test" by reflection and runs setup before each,
 * on the same instance, so fields keep their values unless setup replaces them. An exception marks
 * an example as failed, and the rest still run.
 */
using System.Diagnostics;
using System.Reflection;

namespace torvane.test;

/// <summary>Runs examples one after the other, and prints the result of each.</summary>
public sealed class TestRunner
{
    private readonly List<TestCase> _classes = [];

    public void Add(TestCase cases) => _classes.Add(cases);

    /// <summary>The examples that failed, each with its place and reason.</summary>
    public List<string> Run()
    {
        List<string> failures = [];
        foreach (var cases in _classes)
            foreach (var test in cases.GetType().GetMethods().Where(method => method.Name.StartsWith("test")))
            {
                var failure = Run(cases, test);
                Console.WriteLine(failure is null ? $"passed  {test.Name}" : $"FAILED  {failure}");
                if (failure is not null) failures.Add(failure);
            }
        return failures;
    }

    private static string? Run(TestCase cases, MethodInfo test)
    {
        try
        {
            cases.setup();
            // Through a delegate, an exception arrives as thrown; MethodInfo.Invoke would by
            // default wrap it and hide its message.
            test.CreateDelegate<Action>(cases)();
            return null;
        }
        catch (Exception error)
        {
            // Picks the test's own frame, not that of Equal or another helper. If setup threw,
            // there is none, and the line stays blank.
            var place = new StackTrace(error, true).GetFrames().FirstOrDefault(frame => frame.GetMethod() == test);
            return $"{test.Name}, line {place?.GetFileLineNumber()}: {error.Message}";
        }
    }
}

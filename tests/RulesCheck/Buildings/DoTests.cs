/*
 * Runs the building tests in UnitTests through a TestRunner and returns its list.
 */
using torvane.test;

namespace torvane.buildings.test;

public static class DoTests
{
    public static List<string> main()
    {
        var runner = new TestRunner();
        runner.Add(new UnitTests());
        return runner.Run();
    }
}

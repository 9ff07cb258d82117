using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using R3;

namespace Pax.Tests;

internal static class LiveValues
{
    /// <summary>
    /// If a subscriber of a ReactiveProperty throws, the library only prints that. In tests, the exception reaches the code that has changed the
    /// property, so that the test fails.
    /// </summary>
    [ModuleInitializer]
    internal static void LetFailuresOut() => ObservableSystem.RegisterUnhandledExceptionHandler(ExceptionDispatchInfo.Throw);
}

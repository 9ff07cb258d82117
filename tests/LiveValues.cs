using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using R3;

namespace Pax.Tests;

internal static class LiveValues
{
    /// <summary>Whoever watches a live value and fails is printed and forgotten. Here whoever changed the value fails.</summary>
    [ModuleInitializer]
    internal static void LetFailuresOut() => ObservableSystem.RegisterUnhandledExceptionHandler(ExceptionDispatchInfo.Throw);
}

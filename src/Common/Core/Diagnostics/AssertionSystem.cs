using System.Globalization;
using Autofac;
using Torvane.Online;

namespace Torvane.Frameworks.Assertion;

public sealed class AssertionSystemSettings
{
    public bool SendAnalyticOnError { get; init; } = true;
}

/// <summary>Which result of a comparison <see cref="IAssertionSystem"/> reports as an error.</summary>
public enum EErrorMode { OnTrue, OnFalse }

/// <summary>
/// Compares values, but objects by reference, and returns the result. If this is the result that the given <see cref="EErrorMode"/> treats as an
/// error, also sends an analytics event. Never throws.
/// </summary>
public interface IAssertionSystem
{
    bool IsEqual(object? expected, object? received, string errorMessage, EErrorMode errorMode);
    bool IsEqual(int expected, int received, string errorMessage, EErrorMode errorMode);
    bool IsEqual(float expected, float received, string errorMessage, EErrorMode errorMode);
    bool IsEqual(string? expected, string? received, string errorMessage, EErrorMode errorMode);
    bool IsNotEqual(object? expected, object? received, string errorMessage, EErrorMode errorMode);
    bool IsNotEqual(int expected, int received, string errorMessage, EErrorMode errorMode);
    bool IsNotEqual(float expected, float received, string errorMessage, EErrorMode errorMode);
    bool IsNotEqual(string? expected, string? received, string errorMessage, EErrorMode errorMode);
    bool IsTrue(bool received, string errorMessage, EErrorMode errorMode);
    bool IsFalse(bool received, string errorMessage, EErrorMode errorMode);
}

public sealed class AssertionSystem(AssertionSystemSettings settings, IAnalyticsProvider analyticsProvider) : IAssertionSystem
{
    public bool IsEqual(object? expected, object? received, string errorMessage, EErrorMode errorMode) =>
        Check(ReferenceEquals(expected, received), expected ?? "null", received ?? "null", errorMessage, errorMode);

    public bool IsEqual(int expected, int received, string errorMessage, EErrorMode errorMode) =>
        Check(expected == received, expected, received, errorMessage, errorMode);

    public bool IsEqual(float expected, float received, string errorMessage, EErrorMode errorMode) =>
        Check(AreClose(expected, received), expected, received, errorMessage, errorMode);

    public bool IsEqual(string? expected, string? received, string errorMessage, EErrorMode errorMode) =>
        Check(expected == received, expected, received, errorMessage, errorMode);

    public bool IsNotEqual(object? expected, object? received, string errorMessage, EErrorMode errorMode) =>
        !IsEqual(expected, received, errorMessage, Opposite(errorMode));

    public bool IsNotEqual(int expected, int received, string errorMessage, EErrorMode errorMode) =>
        !IsEqual(expected, received, errorMessage, Opposite(errorMode));

    public bool IsNotEqual(float expected, float received, string errorMessage, EErrorMode errorMode) =>
        !IsEqual(expected, received, errorMessage, Opposite(errorMode));

    public bool IsNotEqual(string? expected, string? received, string errorMessage, EErrorMode errorMode) =>
        !IsEqual(expected, received, errorMessage, Opposite(errorMode));

    public bool IsTrue(bool received, string errorMessage, EErrorMode errorMode)
    {
        if (IsError(received, errorMode)) SendErrorToAnalytics(received ? "false" : "true", received, errorMessage);
        return received;
    }

    public bool IsFalse(bool received, string errorMessage, EErrorMode errorMode) =>
        !IsTrue(received, errorMessage, Opposite(errorMode));

    private static bool IsError(bool result, EErrorMode mode) => result ? mode == EErrorMode.OnTrue : mode == EErrorMode.OnFalse;

    private static EErrorMode Opposite(EErrorMode mode) => mode == EErrorMode.OnTrue ? EErrorMode.OnFalse : EErrorMode.OnTrue;

    private static bool AreClose(float a, float b) =>
        Math.Abs(b - a) < Math.Max(0.000001f * Math.Max(Math.Abs(a), Math.Abs(b)), float.Epsilon * 8);

    private bool Check(bool isEqual, object? expected, object? received, string errorMessage, EErrorMode errorMode)
    {
        if (IsError(isEqual, errorMode)) SendErrorToAnalytics(isEqual ? $"Not {Text(expected)}" : Text(expected), received, errorMessage);
        return isEqual;
    }

    private void SendErrorToAnalytics(string expected, object? received, string errorMessage)
    {
        if (!settings.SendAnalyticOnError) return;
        var text = $"{errorMessage}\nExpected: {expected} Received: {Text(received)}\nStack: {Environment.StackTrace}";
        analyticsProvider.SendEvent(new ErrorEvent("ASSERTION_FAILED", ErrorEvent.ESeverity.Debug, text));
    }

    private static string Text(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}

public sealed class DiAssertionSystemInstaller(AssertionSystemSettings settings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(settings);
        builder.RegisterType<AssertionSystem>().AsSelf().As<IAssertionSystem>().SingleInstance();
    }
}

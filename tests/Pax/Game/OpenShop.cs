using Autofac;
using Pax.Engine;
using Torvane.Pax.GameUi;

namespace Pax.Tests.Game;

/// <summary>A shop that only notes which of its shelves was asked for, by the button that leads there.</summary>
internal sealed class OpenShop(params string[] buttons) : Module
{
    public List<string> Visits { get; } = [];

    protected override void Load(ContainerBuilder builder)
    {
        foreach (var button in buttons) builder.HudButton<World>(button, _ => Visits.Add(button));
    }
}

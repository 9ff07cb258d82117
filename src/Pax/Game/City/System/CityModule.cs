using Autofac;

namespace Torvane.Pax.Game.City;

public sealed class CityModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CitySystem>().SingleInstance();
        builder.JoinGame<CitySystem>(close: s => s.Dispose());
        builder.JoinSaveOverFrames<CitySystem>("cityLevel",
            (s, root) => root.cityLevel = s.CityToLoad > 0 ? s.CityToLoad : s.CurrentLoadedCity,
            (s, root) => LoadSaved(s, root.cityLevel));
    }

    /// <summary>Whoever played on without a city would save a practice without rooms.</summary>
    private static async AsyncTask LoadSaved(CitySystem cities, int number)
    {
        await cities.LoadCity(number);
        if (cities.CurrentLoadedCity == 0) throw new InvalidOperationException($"There is no city {number} for the practice");
    }
}

using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>What PARTICLE can play, on a button or in the city. Each bursts once, and is gone with its last piece.</summary>
public sealed class ScriptEffects
{
    public const string Folder = "Effects/";

    internal static readonly Dictionary<string, Action<Particles>> All = new()
    {
        [$"{Folder}Stars"] = stars => (stars.Image, stars.Burst, stars.Size) = ("star", 14, (12, 24)),
        [$"{Folder}Hearts"] = hearts => (hearts.Image, hearts.Burst, hearts.Spread, hearts.LifeSeconds) = ("heart", 9, 90, 1.6f),
        [$"{Folder}Coins"] = coins =>
        {
            (coins.Image, coins.Burst) = ("money", 12);
            (coins.Spread, coins.Speed, coins.Gravity) = (80, (160, 280), 420);
        },
    };

    public ScriptEffects(World world)
    {
        foreach (var (name, dress) in All) world.Templates.Add(name, effect => Build(effect, dress));
    }

    private static void Build(SceneObject effect, Action<Particles> dress)
    {
        effect.Add<Area>();
        effect.Add<Preferred>().IsIgnored = true;
        var particles = effect.Add(dress);
        effect.World.Tweens.Sequence(effect).Interval(particles.LifeSeconds).Append(effect.Destroy);
    }
}

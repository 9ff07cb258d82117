using Pax.Engine;
using Torvane.Pax.Economy;

namespace Pax.Gallery;

/// <summary>The skills in play: `skills menu`, `skills prize`, `skills strip`.</summary>
public static class SkillEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["menu"] = UiEntries.PlayThen(game =>
        {
            Use(game);
            game.Resolve<MiradorSkillMenuController>().ShowMenu();
        }),
        ["prize"] = UiEntries.PlayThen(game => game.Resolve<SpecialRewardsMenuController>()
            .ShowReward(new SpecialRewardData(eSpecialRewardType.SKILL_CHARGE, "ESPRESSO", 4))),
        ["strip"] = UiEntries.PlayThen(Use),
    };

    private static void Use(Services game)
    {
        var skills = game.Resolve<ISkillsSystem>();
        foreach (var id in (string[])["LUCKY_PAW", "ESPRESSO", "COPY_FEVER"])
        {
            game.Resolve<IConsumableClaimService>().ClaimConsumable(id, 3);
            skills.TryActivate(skills.Find(id)!);
        }
    }
}

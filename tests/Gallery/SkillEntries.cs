using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// Entries for skills: their menu (`skills menu`), a skill as a `prize`, the active skills on the main screen (`strip`), a leap in time (`nap`), and
/// Bea's `cousins`, who help for a while.
/// </summary>
public static class SkillEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["menu"] = UiEntries.PlayThen(game =>
        {
            ActivateThree(game);
            game.Resolve<MiradorSkillMenuController>().ShowMenu();
        }),
        ["prize"] = UiEntries.PlayThen(game => game.Resolve<SpecialRewardsMenuController>()
            .ShowReward(new SpecialRewardData(eSpecialRewardType.SKILL_CHARGE, "ESPRESSO", 4))),
        ["strip"] = UiEntries.PlayThen(ActivateThree),
        ["cousins"] = UiEntries.PlayThen(game =>
        {
            Shortcuts.All["staffed"](game);
            var skills = game.Resolve<ISkillsSystem>();
            game.Resolve<IConsumableClaimService>().ClaimConsumable("COUSINS", 1);
            skills.TryActivate(skills.Find("COUSINS")!);
            game.Resolve<ZoneCamera>().LookAt((PaxZoneController)game.Resolve<IZonesSystem>().Find("DELIVERYROOM_01")!, 0.5f);
        }),
        ["nap"] = UiEntries.PlayThen(game =>
        {
            game.Resolve<LawyersSystem>().AssignLawyerToOffice(
                LawyerEntries.Hire(game, 1), game.Resolve<IZonesSystem>().All<OfficeRoomController>()[0]);
            game.Resolve<IConsumableClaimService>().ClaimConsumable("LONG_NAP", 1);
            game.Resolve<MiradorSkillMenuController>().ShowMenu().OnComplete(() =>
                game.Resolve<World>().Scenes.FindObject("UseSkillButton")!.Get<ButtonBase>()!.onClick!());
        }),
    };

    /// <summary>Activates three skills that last for a while.</summary>
    private static void ActivateThree(Services game)
    {
        var skills = game.Resolve<ISkillsSystem>();
        foreach (var id in (string[])["LUCKY_PAW", "ESPRESSO", "COPY_FEVER"])
        {
            game.Resolve<IConsumableClaimService>().ClaimConsumable(id, 3);
            skills.TryActivate(skills.Find(id)!);
        }
    }
}

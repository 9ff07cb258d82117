using Pax.Engine;
using Pax.Tests.Pets;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>
/// One thing by its own name: `picture gavel`, `person Lawyer`, `pet BEAGLE_01`, `menu GenericPopup`, `lawyers staff`,
/// `growth research`, `shop COINS`, `garden care`, `animals guest`, `play staffed`, `guides 2`, `script 2`.
/// </summary>
public static class SingleEntries
{
    public static readonly Dictionary<string, Func<string, Action<World>>> All = new()
    {
        ["picture"] = name => world => IconEntries.ShowOne(world, name),
        ["menu"] = UiEntries.PlayWithMenu,
        ["overlay"] = UiEntries.PlayWithOverlay,
        ["buy"] = UiEntries.Buy,
        ["play"] = how => how == "panel" ? UiEntries.PlayThen(ShortcutsPanel.Show, new SampleEmergencies(), hasSampleTables: true)
            : UiEntries.PlayThen(Shortcuts.All[Known(how, [.. Shortcuts.All.Keys])]),
        ["growth"] = screen => EconomyEntries.Screens[Known(screen, [.. EconomyEntries.Screens.Keys])],
        ["garden"] = screen => GardenEntries.Screens[Known(screen, [.. GardenEntries.Screens.Keys])],
        ["emergency"] = screen => EmergencyEntries.Screens[Known(screen, [.. EmergencyEntries.Screens.Keys])],
        ["skills"] = screen => SkillEntries.Screens[Known(screen, [.. SkillEntries.Screens.Keys])],
        ["guides"] = UiEntries.PlayGuided,
        ["script"] = ScriptEntries.Play,
        ["shop"] = screen => ShopEntries.Screens[Known(screen, [.. ShopEntries.Screens.Keys])],
        ["lawyers"] = screen => LawyerEntries.Screens[Known(screen, [.. LawyerEntries.Screens.Keys])],
        ["families"] = screen => AdoptionEntries.Screens[Known(screen, [.. AdoptionEntries.Screens.Keys])],
        ["animals"] = screen => PetEntries.Screens[Known(screen, [.. PetEntries.Screens.Keys])],
        ["rooms"] = screen => RoomEntries.Screens[Known(screen, [.. RoomEntries.Screens.Keys])],
        ["person"] = role => ShowBody(People.Of(Enum.Parse<Role>(Known(role, Enum.GetNames<Role>())), 0), Poses.OfPeople),
        ["pet"] = id => ShowBody(Pets.Of(Known(id, [.. Pets.Ids])), Poses.OfPets),
    };

    private static Action<World> ShowBody(Body body, IEnumerable<string> poses) => world => CityEntries.ShowOne(world, body, poses);

    private static string Known(string name, string[] names) =>
        names.Contains(name) ? name : throw new ArgumentException($"There is no {name}, but {string.Join(", ", names)}.");
}

using Pax.Engine;
using Pax.Tests.Pets;
using Torvane.Pax.Game.City;

namespace Pax.Gallery;

/// <summary>Entries of the gallery with two words, by the first one, such as `picture gavel`, `pet BEAGLE_01` or `lawyers staff`.</summary>
public static class SingleEntries
{
    public static readonly Dictionary<string, SingleEntry> All = new()
    {
        ["picture"] = new("NAME", name => world => IconEntries.ShowOne(world, name)),
        ["menu"] = new(MenuNames, name => name switch
        {
            // These menus are empty unless they are opened for a certain person, room or sale.
            nameof(AdoptionScorePopup) => AdoptionEntries.Screens["home"],
            nameof(EmergenciesBoosterPopup) => EmergencyEntries.Screens["booster"],
            nameof(BuildMenu) => RoomEntries.Screens["build"],
            nameof(ManagementRoomMenu) => RoomEntries.Screens["books"],
            nameof(SalaryIncreasePopup) => LawyerEntries.Screens["raise"],
            nameof(SalesMenu) => ShopEntries.Screens["sale_boost"],
            _ => UiEntries.PlayWithMenu(name),
        }),
        ["overlay"] = new("MENU", UiEntries.PlayWithOverlay),
        ["buy"] = new("PRODUCT", UiEntries.Buy),
        ["play"] = new([.. Shortcuts.All.Keys, "carried", "panel"], how => how switch
        {
            "carried" => UiEntries.PlayThen(Shortcuts.ThrowPapers),
            "panel" => UiEntries.PlayThen(ShortcutsPanel.Show, new SampleEmergencies(), hasSampleTables: true),
            _ => UiEntries.PlayThen(Shortcuts.All[how]),
        }),
        ["growth"] = Of(EconomyEntries.Screens),
        ["garden"] = Of(GardenEntries.Screens),
        ["emergency"] = Of(EmergencyEntries.Screens),
        ["season"] = Of(SeasonEntries.Screens),
        ["skills"] = Of(SkillEntries.Screens),
        ["guides"] = new("SECONDS", UiEntries.PlayGuided),
        ["script"] = new("SECONDS", ScriptEntries.Play),
        ["shop"] = Of(ShopEntries.Screens),
        ["lawyers"] = Of(LawyerEntries.Screens),
        ["families"] = Of(AdoptionEntries.Screens),
        ["animals"] = Of(PetEntries.Screens),
        ["rooms"] = Of(RoomEntries.Screens),
        ["fullest"] = Of(FullestEntries.Screens),
        ["complete"] = Of(CompleteEntries.Screens),
        ["person"] = new(Enum.GetNames<Role>(), role => ShowBody(People.Of(Enum.Parse<Role>(role), 0), Poses.OfPeople)),
        ["pet"] = new([.. Pets.Ids], id => ShowBody(Pets.Of(id), Poses.OfPets)),
    };

    private static string[] MenuNames =>
        [.. typeof(PaxMenu).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(PaxMenu)))
            .Except([typeof(PaxMainMenu)]).Select(type => type.Name).Order()];

    private static SingleEntry Of(Dictionary<string, Action<World>> screens) => new([.. screens.Keys], screen => screens[screen]);

    private static Action<World> ShowBody(Body body, IEnumerable<string> poses) => world => CityEntries.ShowOne(world, body, poses);
}

/// <summary>What the gallery shows for one first word.</summary>
/// <param name="Names">All allowed second words, or none if any word is allowed.</param>
/// <param name="Show">Gets the second word, and returns the action that builds the entry in an empty world.</param>
public sealed record SingleEntry(string[] Names, Func<string, Action<World>> Show)
{
    private readonly string _description = string.Join(", ", Names);

    /// <summary>Allows any second word.</summary>
    /// <param name="description">Says what the second word is, such as "SECONDS".</param>
    public SingleEntry(string description, Func<string, Action<World>> show) : this([], show) => _description = description;

    /// <exception cref="ArgumentException">There is no such second word.</exception>
    public Action<World> this[string name] => Names.Length == 0 || Names.Contains(name) ? Show(name)
        : throw new ArgumentException($"There is no entry with the second word \"{name}\". Use one of {_description}.");

    public override string ToString() => _description;
}

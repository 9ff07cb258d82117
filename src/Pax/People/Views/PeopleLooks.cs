using Pax.Engine;
using Torvane.Pax.Game.City;
using Torvane.Pools;
using Cast = Torvane.Pax.Game.City.People;

namespace Torvane.Pax.People;

/// <summary>
/// The looks of everybody, as templates named "People/client_07". Each kind gives them out in turn; who has one keeps it, and its
/// portrait goes by the same number.
/// </summary>
public sealed class PeopleLooks
{
    private const string Folder = "People";

    private static readonly Dictionary<ePaxPeopleType, (Role Role, int Count)> s_roles = new()
    {
        [ePaxPeopleType.CLIENT] = (Role.Client, 24), [ePaxPeopleType.LAWYER] = (Role.Lawyer, 24),
        [ePaxPeopleType.RECEPTIONIST] = (Role.Receptionist, 6), [ePaxPeopleType.CLERK] = (Role.Clerk, 6),
        [ePaxPeopleType.WAREHOUSE_WORKER] = (Role.Archivist, 8), [ePaxPeopleType.SHELTER_WORKER] = (Role.Gardener, 6),
        [ePaxPeopleType.DELIVERY] = (Role.Courier, 6), [ePaxPeopleType.GHOST_DELIVERY] = (Role.Courier, 6),
        [ePaxPeopleType.PARTNER] = (Role.Partner, 1), [ePaxPeopleType.PARAMEDIC] = (Role.Paramedic, 6),
        [ePaxPeopleType.CLIENT_RABIES] = (Role.Client, 24), [ePaxPeopleType.CLIENT_FUNGI] = (Role.Client, 24),
        [ePaxPeopleType.SPECIAL_CLIENT] = (Role.Client, 24), [ePaxPeopleType.MANAGER] = (Role.Helper, 12),
    };

    private readonly StatisticsSystem _statistics;
    private readonly World _world;

    public PeopleLooks(StatisticsSystem statistics, World world)
    {
        _statistics = statistics;
        _world = world;
        foreach (var (type, (role, count)) in s_roles)
            for (var number = 1; number <= count; number++)
            {
                // The first body of a role is the one that the player knows by name.
                var look = number - 1;
                var gender = GenderOf(role, number);
                world.Templates.Add(PrefabCollectionLoader.PathOf(Folder, PrefixOf(type), $"{number:00}"),
                    visual => Build(visual, Cast.Of(role, look), gender));
            }
        foreach (var id in Robots.Ids)
            world.Templates.Add(PrefabCollectionLoader.PathOf(Folder, PrefixOf(ePaxPeopleType.MANAGER), id),
                visual => Build(visual, Robots.Of(id), ePaxPeopleGender.UNDEFINED));
        foreach (var type in (ePaxPeopleType[])[ePaxPeopleType.PET, ePaxPeopleType.SHELTER_PET])
            foreach (var id in Game.City.Pets.Ids)
                world.Templates.Add(PrefabCollectionLoader.PathOf(Folder, PrefixOf(type), id.ToLowerInvariant()),
                    visual => Build(visual, Game.City.Pets.Of(id), ePaxPeopleGender.UNDEFINED));
    }

    public PrefabCollectionLoader CreateLoader(ePaxPeopleType type, SceneObject container) =>
        new(Folder, PrefixOf(type), container);

    public static bool Has(ePaxPeopleType type, int number) => number > 0 && number <= s_roles.GetValueOrDefault(type).Count;

    /// <summary>The next look in turn, also after a restart. The first to come gets the second one.</summary>
    public int SelectPrefabSuffix(ePaxPeopleType type)
    {
        var count = s_roles.GetValueOrDefault(type).Count;
        if (count == 0)
        {
            _world.Log.Error($"{type} has no looks");
            return 1;
        }
        var counter = CounterOf(type);
        var next = (_statistics.GetInt(counter) + 1) % count;
        _statistics.SetInt(counter, next);
        return next + 1;
    }

    /// <summary>The next one looks as the very first did.</summary>
    public void StartAgain(ePaxPeopleType type) => _statistics.SetInt(CounterOf(type), 0);

    private static string CounterOf(ePaxPeopleType type) => $"{type}_LAST_VISUAL";

    public ePaxPeopleGender GenderOf(ePaxPeopleType type, string suffix) =>
        s_roles.TryGetValue(type, out var known) && int.TryParse(suffix, out var number)
            ? GenderOf(known.Role, number) : ePaxPeopleGender.UNDEFINED;

    private static ePaxPeopleGender GenderOf(Role role, int number) =>
        Cast.IsWoman(role, number - 1) ? ePaxPeopleGender.FEMALE : ePaxPeopleGender.MALE;

    private static string PrefixOf(ePaxPeopleType type) => type.ToString().ToLowerInvariant();

    private static void Build(SceneObject visual, Body body, ePaxPeopleGender gender)
    {
        visual.Add(new Figure(body));
        var root = visual.AddChild("Root");
        visual.Add(new PaxPeopleVisualData
        {
            Gender = gender,
            AlertTransform = root.AddChild("pt_pos_circle", new(0, body.Height + 0.12f, 0)),
            // Half behind, so that both fit through a door.
            PetSlotTransform = root.AddChild("pt_pet", new(0.3f, 0, 0.5f)),
            PetFeetTransform = root.AddChild("pt_petfeet", new(0.35f, 0, -0.6f)),
            PetHandsTransform = root.AddChild("pt_pethands", new(0, 0.3f, -0.36f), 50),
        });
    }
}

using Pax.Engine;
using Torvane.Pax.Game.City;
using Torvane.Pools;
using Cast = Torvane.Pax.Game.City.People;

namespace Torvane.Pax.People;

/// <summary>
/// Creates the templates for the looks of all people and animals, such as "People/client_07", and assigns looks to new people in turn. The
/// portrait of a look has the same number.
/// </summary>
public sealed class PeopleLooks
{
    private const string Folder = "People";

    /// <summary>For each type of people, the role whose bodies it uses, and how many looks it has.</summary>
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
                var bodyIndex = number - 1;
                AddTemplate(type, $"{number:00}", () => Cast.Of(role, bodyIndex), GenderOf(role, number));
            }
        foreach (var id in Robots.Ids)
            AddTemplate(ePaxPeopleType.MANAGER, id, () => Robots.Of(id), ePaxPeopleGender.UNDEFINED);
        foreach (var id in Game.City.Pets.Ids)
        {
            AddTemplate(ePaxPeopleType.PET, id.ToLowerInvariant(), () => Game.City.Pets.Of(id), ePaxPeopleGender.UNDEFINED);
            AddTemplate(ePaxPeopleType.SHELTER_PET, id.ToLowerInvariant(), () => Game.City.Pets.Of(id), ePaxPeopleGender.UNDEFINED);
        }
    }

    private void AddTemplate(ePaxPeopleType type, string suffix, Func<Body> createBody, ePaxPeopleGender gender) =>
        _world.Templates.Add(PrefabCollectionLoader.PathOf(Folder, PrefixOf(type), suffix), visual => Build(visual, createBody(), gender));

    public PrefabCollectionLoader CreateLoader(ePaxPeopleType type, SceneObject container) =>
        new(Folder, PrefixOf(type), container);

    /// <summary>Whether people of this type have a look with this number. Numbers begin at 1.</summary>
    public static bool Has(ePaxPeopleType type, int number) => number > 0 && number <= s_roles.GetValueOrDefault(type).Count;

    /// <summary>
    /// Chooses the next look for a person of this type, and returns its number. Looks come in turn, also after a restart; a new game begins with
    /// number 2. If the type has no looks, logs an error and returns 1.
    /// </summary>
    public int SelectPrefabSuffix(ePaxPeopleType type)
    {
        var count = s_roles.GetValueOrDefault(type).Count;
        if (count == 0)
        {
            _world.Log.Error($"{type} has no looks");
            return 1;
        }
        var counter = CounterOf(type);
        var lookIndex = (_statistics.GetInt(counter) + 1) % count;
        _statistics.SetInt(counter, lookIndex);
        return lookIndex + 1;
    }

    /// <summary>Resets the order of looks for this type, so that the next person looks like the first one in a new game.</summary>
    public void RestartOrderOfLooks(ePaxPeopleType type) => _statistics.SetInt(CounterOf(type), 0);

    private static string CounterOf(ePaxPeopleType type) => $"{type}_LAST_VISUAL";

    /// <summary>Returns the gender of a look, by its number as text. UNDEFINED for looks without a number, such as those of animals.</summary>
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
            // Half behind the person, so that both fit through a door.
            PetSlotTransform = root.AddChild("pt_pet", new(0.3f, 0, 0.5f)),
            PetFeetTransform = root.AddChild("pt_petfeet", new(0.35f, 0, -0.6f)),
            PetHandsTransform = root.AddChild("pt_pethands", new(0, 0.3f, -0.36f), 50),
        });
    }
}

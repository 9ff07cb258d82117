using Autofac;
using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Commerce;

/// <summary>So much of something. The kind is the id of a resource, "skill", "helper", "lawyer", or what another feature has added.</summary>
public sealed record Goods(string Kind, int Amount = 1, string Id = "")
{
    public const string Skill = "skill", Helper = "helper", Lawyer = "lawyer", Offer = "offer";

    /// <summary>In the server's time. Where nobody has noted it, it is when they are handed over.</summary>
    public int PaidAt { get; init; }

    /// <summary>
    /// For goods that end a wait: which one, by its level, its beginning or whom it brings. The account may tell so late that the
    /// next one runs there.
    /// </summary>
    public string Wait { get; init; } = "";

    /// <summary>Older notes don't name it. They end whatever is waited for there.</summary>
    public bool IsFor(object wait) => Wait == "" || Wait == $"{wait}";

    /// <summary>One thing, as the account keeps it.</summary>
    public string ToAccount() => $"{Kind}/{Id}";

    public static Goods FromAccount(string text) => text.Split('/', 2) is [var kind, var id] ? new Goods(kind, 1, id) : new Goods(text);

    /// <summary>As replies of the server name them: rosettes have a name of their own there.</summary>
    public static List<Goods> From(IEnumerable<GachaPrizesModel>? prizes)
    {
        var all = new List<Goods>();
        foreach (var prize in prizes ?? [])
            if (prize.Type == GachaType.CONSUMABLES) all.Add(new Goods(Skill, prize.value, prize.json ?? ""));
            else if (prize is { Type: GachaType.RESOURCES, json: { } resource })
                all.Add(new Goods(resource == "teachertoken" ? CurrencyService.TOKEN_CURRENCY : resource, prize.value));
        return all;
    }
}

/// <summary>Something that the account has granted to the player.</summary>
/// <param name="Source">Who grants it: "orders", "goals".</param>
/// <param name="Id">Stays the same as long as the account knows it, and no other grant of this source ever has it.</param>
/// <param name="IsOpen">The account waits to hear that it has arrived: so it also comes to a practice that begins anew.</param>
public sealed record Grant(string Source, string Id, IReadOnlyList<Goods> Goods, bool IsOpen = false);

/// <summary>How one kind of goods reaches the player.</summary>
public sealed record HandoverPart(string Kind, Action<Services, Goods> HandOver);

/// <summary>Lists all that the account has granted so far, whether it was handed over or not.</summary>
public sealed record GrantsPart(string Source, Func<Services, IEnumerable<Grant>> Find);

public static class HandoverJoining
{
    /// <summary>From now on grants may hold this kind of goods.</summary>
    public static void AddGoods<T>(this ContainerBuilder builder, string kind, Action<T, Goods> handOver) where T : class =>
        builder.RegisterInstance(new HandoverPart(kind, (services, goods) => handOver(services.Resolve<T>(), goods)));

    /// <summary>When play begins, what is granted and not noted is handed over. Whoever hands over anything says what he knows.</summary>
    public static void AddGrants<T>(this ContainerBuilder builder, string source, Func<T, IEnumerable<Grant>> find) where T : class =>
        builder.RegisterInstance(new GrantsPart(source, services => find(services.Resolve<T>())));
}

/// <summary>
/// Brings the player what the server has granted and the game itself keeps: once, whenever the game is killed. The note lies in
/// the same save as the goods.
/// </summary>
public sealed class HandoverService(
    World world, Services services, PaxGameStaticModel data, GameSystem game, IEnumerable<HandoverPart> kinds,
    IEnumerable<GrantsPart> grants, ITimeProvider serverTime)
{
    /// <summary>Ids of grants, by source. One that this practice has never heard of is missing.</summary>
    private Dictionary<string, HashSet<string>> _notes = [];

    public bool IsHandedOver(string source, string id) => _notes.GetValueOrDefault(source)?.Contains(id) == true;

    /// <summary>What the account holds, as gems, is there already. True once the note is on the disk, also if it was there before.</summary>
    public Task<bool> HandOver(Grant grant) => HandOver([grant]);

    /// <summary>Several at once: what they hold of one kind arrives as one sum.</summary>
    public Task<bool> HandOver(IEnumerable<Grant> together)
    {
        var all = together.ToList();
        foreach (var goods in all.Where(Note).SelectMany(grant => grant.Goods).GroupBy(goods => goods with { Amount = 0 }).ToList())
            HandOver(goods.Key with { Amount = goods.Sum(part => part.Amount) });
        var saving = game.SaveGame(forceSave: true);
        return all.TrueForAll(grant => IsHandedOver(grant.Source, grant.Id)) ? saving : AsyncTask.FromResult(false);
    }

    /// <summary>False if it was there before, or holds what only a later version of the game knows: that one will bring it.</summary>
    private bool Note(Grant grant)
    {
        if (grant.Goods.FirstOrDefault(goods => !IsHeldByAccount(goods) && FindPart(goods) is null) is { } unknown)
        {
            world.Log.Error($"Nobody can hand over {unknown}");
            return false;
        }
        if (!_notes.TryGetValue(grant.Source, out var notes)) notes = _notes[grant.Source] = [];
        return notes.Add(grant.Id);
    }

    /// <summary>To be called when play begins.</summary>
    public void HandOverWhatIsMissing()
    {
        foreach (var part in grants)
        {
            try
            {
                foreach (var grant in FindMissing(part.Source, [.. part.Find(services)])) HandOver(grant);
            }
            catch (Exception exception) { world.Log.Error(exception, $"Looking for missing {part.Source}"); }
        }
    }

    /// <summary>
    /// Of all that a source has granted so far, what the player lacks. A practice that begins anew on an old account takes as given
    /// what an earlier one had. What the source has forgotten can't come again, so it is forgotten here, too.
    /// </summary>
    public List<Grant> FindMissing(string source, IReadOnlyCollection<Grant> all)
    {
        var before = _notes.GetValueOrDefault(source);
        var given = all.Where(grant => before?.Contains(grant.Id) ?? !grant.IsOpen).Select(grant => grant.Id).ToHashSet();
        _notes[source] = given;
        if (before is null) game.SaveGame();
        return [.. all.Where(grant => !given.Contains(grant.Id))];
    }

    internal void Save(PurchasesPersistentModel record) =>
        record.handedOver = _notes.ToDictionary(source => source.Key, source => source.Value.ToList());

    internal void Load(PurchasesPersistentModel record) =>
        _notes = record.handedOver.ToDictionary(source => source.Key, source => source.Value.ToHashSet());

    /// <summary>Without a note of it. One that fails keeps nobody from the others.</summary>
    internal void HandOver(Goods goods)
    {
        if (goods.Amount <= 0 || IsHeldByAccount(goods)) return;

        // A clock may have run ahead at that time.
        if (goods.PaidAt == 0 || goods.PaidAt > serverTime.Time) goods = goods with { PaidAt = serverTime.Time };
        try { FindPart(goods)!.HandOver(services, goods); }
        catch (Exception exception) { world.Log.Error(exception, $"Handing over {goods}"); }
    }

    private bool IsHeldByAccount(Goods goods) => data.resources.GetValueOrDefault(goods.Kind) is { premium: true };
    private HandoverPart? FindPart(Goods goods) => kinds.FirstOrDefault(kind => kind.Kind == goods.Kind);
}

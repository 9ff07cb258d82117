using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Pets;
using Torvane.FSM;

namespace Pax.Tests.People;

/// <summary>
/// A busy practice whose player dismisses and moves lawyers at any moment. Whoever gets stuck is a fault, and each coin too many.
/// </summary>
public sealed class LongRun
{
    /// <summary>Longer than anybody waits for anything.</summary>
    private const float Patience = 200;
    private const float Frame = 0.1f, DepositShare = 0.2f;

    private readonly RunningPractice _practice;
    private readonly Dictionary<int, ((string, string?) State, float Since)> _progress = [];
    private readonly HashSet<string> _faults = [];
    private readonly Dictionary<int, double> _carts = [];
    private readonly HashSet<int> _served = [];
    private readonly GardenRun _garden;
    private readonly double _moneyAtFirst;
    private double _deposits, _sales;
    private float _now;

    public LongRun(RunningPractice practice)
    {
        _practice = practice;
        practice.World.Log.Line += (level, text) => { if (level != LogLevel.Info) _faults.Add(text); };
        practice.BuildMuch();
        _garden = new GardenRun(practice);
        _garden.Open();
        practice.Get<BonusesSystem>().UpdateBonus(this, "CONSULTATION_DEPOSIT", DepositShare);
        _moneyAtFirst = Money.GetLifeTimeAmount();
    }

    private PaxCurrencyController Money => _practice.Get<CurrencyService>().MoneyController;
    private List<OfficeRoomController> Offices =>
        _practice.Get<IZonesSystem>().Find<OfficeRoomController>(office => office.IsBuilt);

    /// <summary>Plays so many hours, and names all that went wrong.</summary>
    public IReadOnlyCollection<string> Play(float hours)
    {
        var end = _now + hours * 3600;
        var nextWhim = _now;
        var nextLook = _now;
        while (_now < end)
        {
            _practice.World.Step(Frame);
            _now += Frame;
            CountPayments();
            WatchClients();
            _garden.Watch();
            if (_now > nextWhim)
            {
                Meddle();
                nextWhim = _now + _practice.World.Random.Float(5, 120);
            }
            if (_now < nextLook) continue;
            Look();
            nextLook = _now + 1;
        }
        var earned = Money.GetLifeTimeAmount() - _moneyAtFirst;
        var expected = Rewards + _deposits + _sales + _garden.ExtraPay;
        if (Rewards * _deposits * _sales == 0) _faults.Add("Nobody was served, or nobody went shopping");
        if (!_garden.HasServed) _faults.Add("No guest was looked after, or none was defended");
        if (Math.Abs(earned - expected) > 0.01) _faults.Add($"{earned} coins were earned in place of {expected}");
        return _faults;
    }

    private double Rewards => _practice.Get<PaxGameStaticModel>().treatments.Values
        .Sum(row => (double)row.baseReward * _practice.Get<StatisticsSystem>().GetInt($"{row.id}_HEALED"));

    /// <summary>A deposit once a visit, and what is in a cart once it came to the till.</summary>
    private void CountPayments()
    {
        foreach (var client in _practice.Clients)
            if (client.PetManagement.Pet?.PetModel.Treatment?.StaticModel is { id: "CONSULTATION" } treatment
                && client.ClientModel.ProcessStage == eClientProcessStage.OFFICE && _served.Add(client.model.id))
                _deposits += DepositShare * treatment.baseReward;
        var shop = _practice.Room<ShopZoneController>(PaxZonesConstants.SHOP_ID);
        if (shop is { IsClientAtTill: true, Client: { } buyer }) _carts[buyer.model.id] = buyer.ShoppingCart.GetTotal();
        foreach (var (id, total) in _carts)
            if (shop.Client?.model.id != id && _carts.Remove(id)) _sales += total;
    }

    /// <summary>The vault never gets full, so that every coin counts.</summary>
    private void Meddle()
    {
        _garden.Meddle();
        Money.SpendAmount(Money.GetAmount());
        var lawyers = _practice.Get<LawyersSystem>();
        var random = _practice.World.Random;
        var office = random.Pick(Offices);
        if (office.Lawyer is { } lawyer && random.Succeeds(0.4f)) lawyers.FireLawyer(lawyer);
        else if (lawyers.HiredLawyers.Count > 0) lawyers.AssignLawyerToOffice(random.Pick(lawyers.HiredLawyers), office);
        foreach (var empty in Offices.Where(room => room.Lawyer is null))
            if (random.Succeeds(0.7f)) _practice.HireFor(empty.Id);
    }

    /// <summary>In each frame: somebody may be called, sent back and wait anew within a second.</summary>
    private void WatchClients()
    {
        foreach (var client in _practice.Clients)
        {
            var state = MachineOf(client);
            if (!_progress.TryGetValue(client.model.id, out var last) || last.State != state)
                _progress[client.model.id] = (state, _now);
            else if (_now - last.Since > Patience)
                _faults.Add($"A client stays in {StateOf(client)} of {client.AssociatedZone.AssociatedZone}");
        }
    }

    private void Look()
    {
        _faults.UnionWith(_garden.FindFaults(_now));
        var people = _practice.Get<PaxPeopleSystem>();
        foreach (var zone in _practice.Get<IZonesSystem>().All<PaxZoneController>())
            foreach (var slot in zone.Slots.Slots)
                if (!slot.IsFree && people.Find(slot.PersonId) is null)
                    _faults.Add($"{zone} keeps a place for somebody who is gone");
        foreach (var office in Offices)
            if (office.Client is { } client && _practice.Get<PaxPeopleSystem>().Find(client.model.id) is null)
                _faults.Add($"{office} has a client who is gone");
    }

    /// <summary>The machine that drives somebody now, and its state.</summary>
    public static string StateOf(PaxPeopleController person) =>
        MachineOf(person) is var (machine, state) && machine == person.Fsm!.Name ? $"{state}" : $"{machine}/{state}";

    private static (string Machine, string? State) MachineOf(PaxPeopleController person)
    {
        var machine = (Fsm)person.Fsm!;
        foreach (var child in machine.Children)
            if (child.IsEnabled) return (child.Name, child.CurrentState);
        return (machine.Name, machine.CurrentState);
    }
}

using Pax.Engine;
using Pax.Tests.People;

namespace Pax.Tests.Game.Rooms;

public sealed class OfficeTests : IDisposable
{
    private readonly Practice _practice = new();
    private readonly OfficeRoomController _office;
    private readonly double _moneyBefore, _fee;

    public OfficeTests()
    {
        _office = _practice.Room<OfficeRoomController>("CONSULTATION_01");
        _moneyBefore = _practice.Money.GetAmount();
        _fee = _practice.Get<PaxGameStaticModel>().GetTreatmentModel("CONSULTATION")!.baseReward;
    }

    public void Dispose()
    {
        Assert.Empty(_practice.Problems);
        _practice.Dispose();
    }

    private ClientController NewClient() => _practice.Get<ClientsSystem>().CreateClient()!;

    [Fact]
    public void An_office_serves_an_emergency_client_first_and_waits_until_he_has_arrived() => _practice.Do(() =>
    {
        _practice.HireFor(_office.Id);
        var usual = NewClient();
        var urgent = NewClient();
        usual.AssociatedZone.AssociateZone(_office, callAssociateEvent: false);
        _office.Queue.TryToEnqueue(usual.Queue);
        _office.EmergencyQueue.TryToEnqueue(urgent);
        urgent.View!.IsMoving = true;
        _office.Tick(0);
        Assert.Equal((1, 1), (_office.EmergencyQueue.Length, _office.Queue.Length));

        urgent.View.IsMoving = false;
        _office.Tick(0);
        Assert.Equal((0, 1), (_office.EmergencyQueue.Length, _office.Queue.Length));

        _office.AssociateNewClient(urgent);
        _office.Tick(0);
        Assert.Equal(1, _office.Queue.Length);
    });

    [Fact]
    public void A_busy_office_accepts_as_many_clients_in_its_queue_as_it_has_free_chairs() => _practice.Do(() =>
    {
        Assert.True(_office.CanAcceptClientInQueue());
        _practice.HireFor(_office.Id);
        _office.AssociateNewClient(NewClient());
        while (_office.Slots.GetRandomSlot(slot => slot.IsFree && slot.Type == (int)eSlotType.Waiting) is { } chair)
        {
            Assert.True(_office.CanAcceptClientInQueue());
            chair.Associate(1);
        }
        Assert.False(_office.CanAcceptClientInQueue());
    });

    [Fact]
    public void Bonuses_of_an_office_lower_the_number_of_documents_for_a_case_and_raise_its_payment() => _practice.Do(() =>
    {
        var lawyer = _practice.HireFor(_office.Id);
        lawyer.LawyerModel.AssignAttributes([]);
        _office.AssociateNewClient(NewClient());
        _office.Client!.PetManagement.Pet!.PetModel.Treatment = new TreatmentModel(
            _practice.Get<PaxGameStaticModel>().GetTreatmentModel("CONSULTATION")!, new() { ["MEDICINES"] = 3, ["TOOLS"] = 2 });
        _office.StartDocumentsRequest();
        _office.StatsController.GetStat(eBonusType.LESS_TOOLS).Set(this, 1.2f);
        _office.Storage.TryAddElement("MEDICINES", 1);
        Assert.Equal(new Dictionary<string, int> { ["MEDICINES"] = 2 }, _office.GetNeededDocuments());
        Assert.False(_office.CanStartProcedure());
        _office.Storage.TryAddElement("MEDICINES", 2);
        Assert.True(_office.CanStartProcedure());

        _office.StatsController.GetStat(eBonusType.PROFITS_OFFICE).Set(this, 0.5f);
        _practice.Get<BonusesSystem>().UpdateBonus(this, "CONSULTATION_PROFITS_EXTRA", 0.5f);
        _practice.Get<IManagerService>().HireManager("AUNT_PENNY");
        Assert.Equal(_fee * 2 * 1.5, _office.GetReward());
    });

    [Fact]
    public void An_office_is_paid_and_its_documents_are_used_up_when_a_case_ends_even_if_the_client_has_left() => _practice.Do(() =>
    {
        _practice.HireFor(_office.Id).LawyerModel.AssignAttributes([]);
        _office.Storage.TryAddElement("MEDICINES", 2);
        _office.ProcessClient();
        Assert.Equal((_moneyBefore + _fee, true), (_practice.Money.GetAmount(), _office.Storage.IsEmpty));
    });

    /// <summary>The destroyed sign causes an error. The client must leave the office all the same, or he would pay again and again.</summary>
    [Fact]
    public void A_case_is_paid_only_once_even_if_the_sign_for_its_payment_fails()
    {
        _practice.HireFor(_office.Id);
        _practice.Until(() => _office.IsWorkingOnProcedure);
        var client = _office.Client;
        _practice.World.Scenes.FindObject("Signs/Gain")!.Destroy();
        _practice.Until(() => _office.Client != client);
        Assert.Equal((_moneyBefore + _fee, false), (_practice.Money.GetAmount(), client!.ClientModel.beingProcessed));
        _practice.Problems.RemoveAll(problem => problem.Contains("Signs/Gain is destroyed"));
    }

    [Fact]
    public void An_office_that_loses_its_lawyer_sends_its_client_back_to_the_queue_without_a_payment()
    {
        var lawyer = _practice.HireFor(_office.Id);
        _practice.Until(() => _office.IsWorkingOnProcedure);
        var client = _office.Client!;
        var money = _practice.Money.GetAmount();
        _practice.Do(() => _practice.Get<Torvane.Pax.Lawyers.LawyersSystem>().FireLawyer(lawyer));
        Assert.Equal((false, false, money), (_office.HasClient, client.ClientModel.beingProcessed, _practice.Money.GetAmount()));
        _practice.HireFor(_office.Id);
        _practice.Until(() => _office.Client == client);
    }

    [Fact]
    public void A_case_continues_after_a_restart_and_is_paid_once()
    {
        using var folder = new TestFolder();
        using var practice = new Practice(folder.FullName);
        practice.HireFor(_office.Id).LawyerModel.AssignAttributes([]);
        practice.Until(() => practice.Room<OfficeRoomController>(_office.Id).IsWorkingOnProcedure);
        using var later = practice.Restart(folder.FullName);
        var office = later.Room<OfficeRoomController>(_office.Id);
        Assert.Equal((true, true, _moneyBefore), (office.HasClient, office.IsWorkingOnProcedure, later.Money.GetAmount()));
        var client = office.Client!;
        later.Until(() => office.Client != client);
        later.World.Play(0.1);
        Assert.Equal((_moneyBefore + _fee, false), (later.Money.GetAmount(), client.ClientModel.beingProcessed));
        Assert.Empty(later.Problems);
    }

    [Fact]
    public void An_emergency_client_goes_to_the_office_with_the_shortest_emergency_queue()
    {
        const string second = "CONSULTATION_02";
        Assert.Null(EnterEmergencyQueue.FindOffice(_practice.Zones));
        _practice.Build(second);
        _practice.HireFor();
        _practice.HireFor(second);
        _office.AssociateClient(NewClient());
        _practice.Do(() => Assert.Equal(second, EnterEmergencyQueue.FindOffice(_practice.Zones)!.Id));
        _practice.Office(second).EmergencyQueue.TryToEnqueue(NewClient());
        Assert.Equal(_office, EnterEmergencyQueue.FindOffice(_practice.Zones));
    }

    [Fact]
    public void A_case_can_be_finished_at_once_but_only_while_the_lawyer_works_on_it()
    {
        _practice.HireFor(_office.Id);
        Assert.False(_office.TryFinishProcedureInstantly());
        _practice.Until(() => _office.IsWorkingOnProcedure);
        _practice.Do(() => Assert.True(_office.TryFinishProcedureInstantly()));
        Assert.Equal((_moneyBefore + _fee, false), (_practice.Money.GetAmount(), _office.HasClient));
    }

    /// <summary>The lawyer is hired in the same frame in which the room is built.</summary>
    [Fact]
    public void The_sign_for_a_missing_lawyer_disappears_as_soon_as_the_office_has_one()
    {
        _practice.Build("CONSULTATION_02");
        _practice.HireFor("CONSULTATION_02");
        _practice.World.Play(1);
        var signs = _practice.World.Scenes.FindObject("Signs")!.FindChild("Trouble")!;
        Assert.Equal(1, signs.Children.Count(sign => sign.ActiveSelf && sign.FindChild("Content")!.ActiveSelf));
    }

    [Fact]
    public void A_removed_office_has_no_queues_any_more() => _practice.Do(() =>
    {
        _practice.Zones.Remove(_office.Id);
        Assert.Equal((false, false), (_office.Queue.HasQueue, _office.EmergencyQueue.HasQueue));
    });

    [Fact]
    public void The_clock_of_an_office_is_animated_while_the_lawyer_works()
    {
        var lawyer = _practice.HireFor();
        _practice.Until(() => LongRun.StateOf(lawyer) == "Treat" && Clock() != "idle");
        Assert.Equal($"{_office.Client!.PetManagement.Pet!.PetModel.Type}_stand-work", Clock());
        _practice.Until(() => LongRun.StateOf(lawyer) != "Treat");
        Assert.Equal("idle", Clock());

        string Clock() => _office.View!.Object.FindBelow("Pendulum")!.Get<Animator>()!.Clip!.Name;
    }
}

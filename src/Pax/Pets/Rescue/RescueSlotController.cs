using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

public enum eRescueStatus { WaitingRescue, Rescuing, Rescued, Empty }

/// <summary>One place for a stray on offer: empty for a while, then somebody waits there until the van has fetched him.</summary>
public sealed class RescueSlotController
{
    [Inject] private readonly HomelessPetModelGenerator _generator = null!;
    [Inject] private readonly RescueDailyChecksController _dailyChecks = null!;
    [Inject] private readonly RescueEventListener _listener = null!;
    [Inject] private readonly PaxBonusesService _bonuses = null!;
    [Inject] private readonly ITutorialProgressService _tutorials = null!;
    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly World _world = null!;

    public HomelessPetModel? Pet { get; private set; }
    public eRescueStatus Status { get; private set; }

    /// <summary>Seconds until the next stray, or seconds of work until the van is back.</summary>
    public float TimeLeft { get; private set; }

    /// <summary>Seconds that the player waits.</summary>
    public float TimeLeftUnscaled => Status == eRescueStatus.Rescuing ? TimeLeft / WorkSpeed : TimeLeft;

    private float WorkSpeed => 1 + _bonuses.GetWorkSpeedBonus(PaxZonesConstants.RESCUE_ID);

    public void Initialize() => (Pet, Status, TimeLeft) = (null, eRescueStatus.Empty, _generator.GetNextRestockTime());

    /// <summary>However long the step is, it brings one stray, or one van back.</summary>
    public void Tick(float deltaTime)
    {
        if (Status is not (eRescueStatus.Rescuing or eRescueStatus.Empty)) return;
        TimeLeft = Math.Max(0, TimeLeft - deltaTime * (Status == eRescueStatus.Rescuing ? WorkSpeed : 1));
        if (TimeLeft > 0) return;
        if (Status == eRescueStatus.Rescuing) CompleteRescueTime();
        else TryGeneratePet(force: false);
    }

    /// <summary>Whoever was on offer here goes. By force it doesn't count as one of the day's.</summary>
    public bool TryGeneratePet(bool force)
    {
        if (!_tutorials.IsCompleted(nameof(eTutorial.RESCUE)) || !force && !_dailyChecks.AreDailyReportsLeft()) return false;
        if (Pet is { } former) _listener.OnPetReplaced(former);
        Pet = _generator.GetRandomAvailableHomelessPet();
        Status = eRescueStatus.WaitingRescue;
        _listener.OnPetRescueGenerated(Pet);
        return true;
    }

    public void StartRescue()
    {
        if (Pet is not { } pet) return;
        (Status, TimeLeft) = (eRescueStatus.Rescuing, pet.RescueDuration);
        _listener.OnPetRescueStarted(pet);
    }

    public void CompleteRescueTime()
    {
        Status = eRescueStatus.Rescued;
        TimeLeft = 0;
        _listener.OnPetRescueTimeFinished(Pet!);
    }

    /// <summary>The stray has moved in, and his place waits for the next one.</summary>
    public void CompleteRescue() => Initialize();

    /// <summary>What a video takes off the wait. It may be more than is left.</summary>
    public void ReduceTime(int seconds) =>
        TimeLeft = Math.Max(0, TimeLeft - (Status == eRescueStatus.Rescuing ? MathF.Floor(WorkSpeed * seconds) : seconds));

    public RescueSlotSaveModel GenerateSaveModel() => new()
    {
        status = (int)Status, timeLeft = TimeLeft,
        pet = Pet is not { } pet ? null : new HomelessPetSaveModel
        {
            templateId = pet.TemplateId, name = pet.Name, rescueDuration = pet.RescueDuration, rescueCost = pet.BaseRescueCost,
            tags = [.. pet.Tags.Select(tag => tag.GenerateSaveModel())],
        },
    };

    /// <summary>A place that should hold somebody, and doesn't, waits for the next one.</summary>
    public void Load(RescueSlotSaveModel save)
    {
        Pet = save.pet is not { } pet ? null : new HomelessPetModel(_bonuses)
        {
            TemplateId = _data.GetPetModel(pet.templateId)?.id ?? PetsSystem.Fallback, Name = pet.name,
            RescueDuration = pet.rescueDuration, BaseRescueCost = pet.rescueCost,
            Tags = [.. pet.tags.Select(tag => new PetTagModel(tag))],
        };
        Status = (eRescueStatus)save.status;
        TimeLeft = save.timeLeft;
        if (Enum.IsDefined(Status) && Status is eRescueStatus.Empty == Pet is null) return;
        _world.Log.Error($"A saved place for strays has the status {Status} and {(Pet is null ? "nobody" : Pet.TemplateId)} in it");
        Initialize();
    }
}

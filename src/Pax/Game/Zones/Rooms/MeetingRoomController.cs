using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>
/// The senior partner's library. He belongs to the practice from the first day, long before it stands. A season's case is held
/// here.
/// </summary>
public sealed class MeetingRoomController(PaxZoneModel model) : PaxEmployeeZoneController(model)
{
    [Inject] private readonly PaxCasesSystem _cases = null!;
    [Inject] private readonly GameSystem _game = null!;
    [Inject] private readonly IGameplayEventsListener _events = null!;

    private bool _wasForPlayer;

    public PaxSpecialCaseController? AssignedCase { get; private set; }

    /// <summary>While a season runs, and for good once it is built.</summary>
    public override bool IsForPlayer => _dependencies.CanBuildMeetingRoomZone();
    public override bool ShouldShowRoof => base.ShouldShowRoof || !IsForPlayer;

    /// <summary>A season may begin and end at any time, also while nobody plays.</summary>
    public override void Tick(float deltaTime)
    {
        base.Tick(deltaTime);
        if (_wasForPlayer == IsForPlayer) return;
        _wasForPlayer = IsForPlayer;
        RefreshRoof();
        CheckUpgradableZoneView();
    }

    /// <summary>Takes a season's case in place of the one before, and has the save sent to the server at once.</summary>
    public void AssignCase(PaxSpecialCaseController specialCase)
    {
        AssignedCase = specialCase;
        _events.OnCaseTaken();
        _game.SaveGame(forceSave: true);
    }

    /// <summary>
    /// As <see cref="AssignCase"/>. The client of the case before leaves, and the new one comes at once if there is room.
    /// </summary>
    public void AssignCaseFromId(string specialCaseId)
    {
        if (_cases.CreateSpecialCase(specialCaseId) is not { } specialCase) return;
        CancelCurrentCase();
        AssignCase(specialCase);
        TrySpawnClient();
    }

    public void TrySpawnClient()
    {
        if (AssignedCase is not { Client: { View: null } client } specialCase) return;
        specialCase.TrySpawnClient();
        if (client.View is not null) _events.OnCaseInvestigationStarted();
    }

    /// <summary>Drops the case, and its client leaves.</summary>
    public void CancelCurrentCase()
    {
        AssignedCase?.Dispose();
        AssignedCase = null;
    }

    public override void Dispose()
    {
        base.Dispose();
        CancelCurrentCase();
    }

    protected override PaxZonePersistentModel GeneratePersistentModel() =>
        new MeetingRoomPersistentModel { specialCase = { assignedCase = AssignedCase?.GeneratePersistentData() } };

    protected override void LoadInternal(ZoneSaveModel record)
    {
        base.LoadInternal(record);
        if (record is not MeetingRoomPersistentModel { specialCase.assignedCase: { } saved }) return;
        AssignedCase = _cases.CreateSpecialCase(saved.caseData.staticId);
        AssignedCase?.LoadPersistentData(saved);
    }

    protected override void BindViewInternal(IZoneView view)
    {
        base.BindViewInternal(view);
        RefreshZoneLogic();
    }

    protected override void RefreshZoneLogicInternal()
    {
        base.RefreshZoneLogicInternal();
        if (Employee.AssociatedEmployee is null) Employee.HireEmployee();
    }
}

/// <summary>The travelling merchant's stall.</summary>
public sealed class TabbitZoneController(PaxZoneModel model) : PaxZoneController(model);

/// <summary>Builds her stall as a game begins, if she has come before.</summary>
public interface ITabbitBuildZoneService
{
    bool ShouldBuildTabbitZone();
    void BuildTabbitZone();
}

using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>What a case takes and brings: its time, its papers and its money. All of it is worked out anew each time.</summary>
public sealed class ProcedureFeatureService(
    PaxBonusesService bonuses, PaxGameStaticModel data, World world, SkillService skills, EmployeesSystem employees)
{
    /// <summary>With some luck it is over at once; never while the player is away.</summary>
    public float GetProcedureDuration(OfficeRoomController office, bool includeInstantJobChance) =>
        includeInstantJobChance && CheckInstantProcedure(office) ? 0 : GetBaseDurationForProcedure(office);

    public bool CheckInstantProcedure(OfficeRoomController office) =>
        world.Random.Succeeds(bonuses.GetInstantJobChance(office.Id));

    /// <summary>With some luck a case needs no papers.</summary>
    public bool CheckNoRequisitesProcedure(OfficeRoomController office) =>
        world.Random.Succeeds(bonuses.GetNoDocumentsChance(office.Id));
    public float GetBaseDurationForProcedure(OfficeRoomController office) =>
        data.GetTreatmentModel(office.ProcedureType)?.baseDuration ?? 0;
    public float GetBaseRewardForProcedure(OfficeRoomController office) =>
        data.GetTreatmentModel(office.ProcedureType)?.baseReward ?? 0;

    /// <summary>The factors belong in this order, or saves of old would pay a coin more or less.</summary>
    public float GetProcedureReward(OfficeRoomController office)
    {
        var factor = bonuses.GetProcedureProfitsMultiplier(office.ProcedureType, office.Id)
            * bonuses.GetProcedureProfitsGlobalMultiplier(office.ProcedureType, office.Id);
        factor *= skills.GetFactor(eSkillType.GOLDEN_POOP);
        return GetBaseRewardForProcedure(office) * factor;
    }

    public Dictionary<string, int> GetNeededDocuments(OfficeRoomController office)
    {
        var needed = new Dictionary<string, int>();
        foreach (var (document, amount) in RequiredBy(office))
            if (MissingOf(office, document, amount) is > 0 and var missing) needed.Add(document, missing);
        return needed;
    }

    public bool HasAllRequiredDocuments(OfficeRoomController office)
    {
        foreach (var (document, amount) in RequiredBy(office))
            if (MissingOf(office, document, amount) > 0) return false;
        return true;
    }

    /// <summary>Couriers look again whether what they bring there is still wanted.</summary>
    public void RecheckDeliveryAssignment(string zoneId)
    {
        foreach (var courier in employees.Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: true))
            courier.AssignmentSubController.RecheckRequirements(zoneId);
    }

    private static Dictionary<string, int> RequiredBy(OfficeRoomController office) =>
        office.SkipDocuments ? s_nothing : office.Client?.PetManagement.Pet?.PetModel.Treatment?.RequiredMaterials ?? s_nothing;

    private static readonly Dictionary<string, int> s_nothing = [];

    private int MissingOf(OfficeRoomController office, string document, int amount) =>
        amount - office.Storage.GetTotalStoredElementsOfType(document) - bonuses.GetLessDocumentAmount(document, office.Id);
}

public interface IOfficeRoomEventsListener
{
    void OnOfficeAddedMedicineRequirement(OfficeRoomController office);
    void OnOfficeProcedureStarted(OfficeRoomController office);
    void OnOfficeProcedureFinished(OfficeRoomController office);
}

/// <summary>The first case that needs papers is explained.</summary>
public sealed class PaxOfficeRoomEventsListener(ITutorialsSystem tutorials, IGameplayEventsListener events)
    : IOfficeRoomEventsListener
{
    public void OnOfficeAddedMedicineRequirement(OfficeRoomController office) =>
        tutorials.TryStartTutorial(nameof(eTutorial.RESOURCES));
    public void OnOfficeProcedureStarted(OfficeRoomController office) => events.OnOfficeProcedureStarted(office.ProcedureType);
    public void OnOfficeProcedureFinished(OfficeRoomController office) => events.OnOfficeProcedureFinished(office.ProcedureType);
}

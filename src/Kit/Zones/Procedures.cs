using System.Globalization;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A case with its required documents, which are fixed when it is created. It is based on a row of the table of procedures.</summary>
public sealed class ProcedureModel(ProcedureStaticModel staticModel, IReadOnlyDictionary<string, int> requisites)
{
    public readonly ProcedureStaticModel staticModel = staticModel;

    public IReadOnlyDictionary<string, int> GetRequisites() => requisites;
    public ProcedurePersistentModel GeneratePersistentData() =>
        new() { staticModelId = staticModel.id, requisites = new(requisites) };
}

public sealed class ProcedurePersistentModel
{
    public string staticModelId = "";
    public Dictionary<string, int> requisites = [];
}

/// <summary>Finds the row of the table of procedures on which a new case can be based.</summary>
public sealed class ProceduresService(PaxGameStaticModel data, IPrestigeService prestige)
{
    /// <summary>The player's number of stars, which is also the level of the cases.</summary>
    public int GetProcedureLevel() => prestige.CurrentPrestige;

    public ProcedureStaticModel? Find(Predicate<ProcedureStaticModel> fits) =>
        data.procedures.Values.FirstOrDefault(row => fits(row));
}

/// <summary>Placeholder for the income of all offices per minute. It isn't calculated in this game, so the value is always 0.</summary>
public sealed class OfficeRoomsProfitsService(World world)
{
    public float GetAllOfficeRoomProfits(bool ignoreSpecialistBonus) => 0;

    public string GetAllOfficeRoomProfitsFormated(bool ignoreSpecialistBonus) => "+" + string.Format(
        world.Texts.Get("CM_PER_MIN_FORMAT", "COMMON"),
        GetAllOfficeRoomProfits(ignoreSpecialistBonus).ToString("0.00", CultureInfo.InvariantCulture));
}

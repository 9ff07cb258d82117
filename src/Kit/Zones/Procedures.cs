using System.Globalization;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A case whose papers were settled when it was made, from a row of the table `procedures`.</summary>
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

/// <summary>What such a case may be made from. How the papers are spared, <see cref="ProcedureFeatureService"/> knows.</summary>
public sealed class ProceduresService(PaxGameStaticModel data, IPrestigeService prestige)
{
    /// <summary>The stars of the practice.</summary>
    public int GetProcedureLevel() => prestige.CurrentPrestige;

    /// <summary>The first row that fits.</summary>
    public ProcedureStaticModel? Find(Predicate<ProcedureStaticModel> fits) =>
        data.procedures.Values.FirstOrDefault(row => fits(row));
}

/// <summary>A place for a figure of what all offices earn a minute. Nobody works one out, so it stands at nothing.</summary>
public sealed class OfficeRoomsProfitsService(World world)
{
    public float GetAllOfficeRoomProfits(bool ignoreSpecialistBonus) => 0;

    public string GetAllOfficeRoomProfitsFormated(bool ignoreSpecialistBonus) => "+" + string.Format(
        world.Texts.Get("CM_PER_MIN_FORMAT", "COMMON"),
        GetAllOfficeRoomProfits(ignoreSpecialistBonus).ToString("0.00", CultureInfo.InvariantCulture));
}

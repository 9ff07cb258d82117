namespace Torvane.Pax.Game;

/// <summary>A kind of work that an office does.</summary>
public sealed class TreatmentStaticModel
{
    public string id = "";

    /// <summary>In seconds.</summary>
    public int baseDuration;
    public int baseReward;
}

/// <summary>What clients bring up to a reputation. The lists run side by side.</summary>
public sealed class TreatmentGroupStaticModel
{
    public string id = "";
    public int maxVisualReputationLevel;
    public string[] treatmentConfigs = [];
    public int[] weights = [];
}

/// <summary>The papers of one case. The lists run side by side.</summary>
public sealed class TreatmentConfig
{
    public string id = "";
    public string treatmentId = "";
    public string[] materialIds = [];
    public int[] minAmounts = [];
    public int[] maxAmounts = [];
}

using Pax.Engine;
using Pax.Tests.Economy;

namespace Pax.Tests.Pets;

public sealed class TreatmentTests : IDisposable
{
    private readonly TestEconomy _economy = new();
    private readonly TreatmentsService _treatments;

    public TreatmentTests() => _treatments =
        new TreatmentsService(Data, _economy.Services.Resolve<ReputationSystem>(), _economy.City.World);

    private PaxGameStaticModel Data => _economy.City.Data;

    public void Dispose() => _economy.Dispose();

    [Theory]
    [InlineData(1, "until 2")]
    [InlineData(2, "until 2")]
    [InlineData(3, "until 5, first")]
    [InlineData(9, "the last")]
    public void A_table_row_is_valid_up_to_its_reputation_level_and_the_last_row_for_all_higher_levels(int level, string expected)
    {
        (string Name, int Max)[] rows = [("until 5, first", 5), ("until 5, second", 5), ("until 2", 2), ("the last", 7)];
        var chosen = ReputationRows.Choose(rows.Select(row => Tuple.Create(row.Name, row.Max)), row => row.Item2, level);
        Assert.Equal(expected, chosen?.Item1);
    }

    [Theory]
    [InlineData(new[] { 0, 0, 5 }, "SURGERY", false)]
    [InlineData(new[] { 0, 0, 0 }, "SURGERY", false)]
    [InlineData(new[] { 0, 5 }, "RAY", true)]
    [InlineData(new[] { 0, 0, 0, 5 }, "SURGERY", true)]
    public void Cases_are_chosen_by_their_weights_and_the_last_case_is_chosen_if_all_weights_are_0(int[] weights, string expected, bool isFault)
    {
        Data.treatmentGroups.Clear();
        Data.treatmentGroups["ALL"] = new()
            { id = "ALL", maxVisualReputationLevel = 1, treatmentConfigs = ["C_TALK", "R_LOOK", "S_HEARING"], weights = weights };
        for (var i = 0; i < 20; i++) Assert.Equal(expected, _treatments.GenerateTreatment()!.StaticModel.id);
        Assert.Equal(isFault, _economy.City.Errors.Count > 0);
    }

    [Fact]
    public void A_case_never_requires_the_maximum_number_of_documents_unless_it_equals_the_minimum()
    {
        Data.treatmentGroups.Clear();
        Data.treatmentGroups["ONE"] = new() { id = "ONE", maxVisualReputationLevel = 1, treatmentConfigs = ["MANY"], weights = [1] };
        Data.treatmentConfigs["MANY"] = new()
            { id = "MANY", treatmentId = "RAY", materialIds = ["MEDICINES", "TOOLS"], minAmounts = [2, 3], maxAmounts = [5, 3] };
        var drawn = Enumerable.Range(0, 200).Select(_ => _treatments.GenerateTreatment()!.RequiredMaterials).ToList();
        Assert.Equal([2, 3, 4], drawn.Select(papers => papers["MEDICINES"]).Distinct().Order());
        Assert.All(drawn, papers => Assert.Equal(3, papers["TOOLS"]));
    }

    [Fact]
    public void No_case_is_created_and_an_error_is_logged_if_the_tables_contain_none()
    {
        Data.treatmentGroups.Clear();
        Assert.Null(_treatments.GenerateTreatment());
        Data.treatmentGroups["LOST"] = new() { id = "LOST", maxVisualReputationLevel = 1, treatmentConfigs = ["GONE"], weights = [1] };
        Assert.Null(_treatments.GenerateTreatment());
        Assert.Equal(2, _economy.City.Errors.Count);
    }
}

public sealed class TreatmentTablesTests
{
    [Fact]
    public void The_content_check_reports_cases_that_can_appear_before_their_office_and_lists_of_different_lengths()
    {
        using var content = new TestFolder();
        content.Write("tables/investigations.json", """{"LAW": {"requiredReputationLevel": [6]}}""");
        content.Write("tables/zones.json", """
            {"ROOM": {"procedureType": "TRIAL", "investigationsRequired": ["LAW"]},
            "LATER": {"procedureType": "TRIAL", "zonesRequired": ["ROOM"], "zoneLevelsRequired": [1]}, "DESK": {"procedureType": "TALK"}}
            """);
        content.Write("tables/treatmentConfigs.json", """{"T": {"treatmentId": "TRIAL"}, "C": {"treatmentId": "TALK", "materialIds": ["A"]}}""");
        content.Write("tables/treatmentGroups.json", """
            {"G4": {"maxVisualReputationLevel": 4, "treatmentConfigs": ["C"], "weights": [1]},
            "G9": {"maxVisualReputationLevel": 9, "treatmentConfigs": ["T"], "weights": [1, 2]},
            "G15": {"maxVisualReputationLevel": 15, "treatmentConfigs": ["T"], "weights": [1]}}
            """);
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        var report = new ContentReport(world);
        report.RunAll();
        Assert.Equal(
        [
            "tables/treatmentConfigs.json:1: materialIds, minAmounts, maxAmounts of C must be equally long, but have 1, 0, 0 elements",
            "tables/treatmentGroups.json:2: treatmentConfigs, weights of G9 must be equally long, but have 1, 2 elements",
            "tables/treatmentGroups.json:2: treatmentConfigs[0] of G9 is T, but must be a case for reputation 5, at which this group begins: "
                + "its office needs reputation 6",
        ], report.Faults.Where(fault => fault.Contains("must be a case") || fault.Contains("equally long")));
    }
}

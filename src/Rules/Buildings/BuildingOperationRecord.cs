using torvane.records;

namespace torvane.buildings.records;

/// <summary>How a building operation ended, and what it cost or gave: one amount for each resource.</summary>
public sealed class BuildingOperationRecord : OperationRecord
{
    public string? buildingDataId;
    public string? buildingTemplateId;
    public List<string> resources = [];
    public List<int> amounts = [];
    public int xp;
}

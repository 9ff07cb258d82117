using Newtonsoft.Json;

namespace Torvane.Online;

/// <summary>A building is meant by its id; the time is the player's.</summary>
public abstract class CallBuildingsBase(string command) : CallBase(command)
{
    public string Id { set => AddParameter("Id", value); }
    public int Time { set => AddParameter("Time", $"{value}"); }
    [JsonProperty] public string buildingId { get; private set; } = "";
    [JsonProperty] public string message { get; private set; } = "";
}

public sealed class CallCreate() : CallBuildingsBase("BuildingService/Create")
{
    public string StaticId { set => AddParameter("templateId", value); }
}

public sealed class CallCreateInstantly() : CallBuildingsBase("/BuildingService/CreateInstantly")
{
    public string StaticId { set => AddParameter("templateId", value); }
}

public sealed class CallCreateMainBuilding() : CallBuildingsBase("/BuildingService/CreateMainBuilding");
public sealed class CallLevelUp() : CallBuildingsBase("/BuildingService/LevelUp");
public sealed class CallLevelUpInstantly() : CallBuildingsBase("/BuildingService/LevelUpInstantly");
public sealed class CallFinishLevelUp() : CallBuildingsBase("/BuildingService/FinishLevelUp");
public sealed class CallFinishLevelUpInstantly() : CallBuildingsBase("/BuildingService/FinishLevelUpInstantly");
public sealed class CallCancelLevelUp() : CallBuildingsBase("/BuildingService/CancelLevelUp");
public sealed class CallProduce() : CallBuildingsBase("/BuildingService/Produce");
public sealed class CallBoost() : CallBuildingsBase("/BuildingService/Boost");

public sealed class CallCollect() : CallBuildingsBase("/BuildingService/Collect")
{
    [JsonProperty] public int productionValue { get; private set; }
}

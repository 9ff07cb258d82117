using Newtonsoft.Json;

namespace Torvane.Online;

public abstract class CallBuildingsBase(string command) : CallBase(command)
{
    public string Id { set => AddParameter("Id", value); }
    public int Time { set => AddParameter("Time", $"{value}"); }
    [JsonProperty] public string buildingId { get; private set; } = "";
    [JsonProperty] public string message { get; private set; } = "";
}

public class CallCreate() : CallBuildingsBase("BuildingService/Create")
{
    public string StaticId { set => AddParameter("templateId", value); }
}

public class CallCreateInstantly() : CallBuildingsBase("/BuildingService/CreateInstantly")
{
    public string StaticId { set => AddParameter("templateId", value); }
}

public class CallCreateMainBuilding() : CallBuildingsBase("/BuildingService/CreateMainBuilding");
public class CallLevelUp() : CallBuildingsBase("/BuildingService/LevelUp");
public class CallLevelUpInstantly() : CallBuildingsBase("/BuildingService/LevelUpInstantly");
public class CallFinishLevelUp() : CallBuildingsBase("/BuildingService/FinishLevelUp");
public class CallFinishLevelUpInstantly() : CallBuildingsBase("/BuildingService/FinishLevelUpInstantly");
public class CallCancelLevelUp() : CallBuildingsBase("/BuildingService/CancelLevelUp");
public class CallProduce() : CallBuildingsBase("/BuildingService/Produce");
public class CallBoost() : CallBuildingsBase("/BuildingService/Boost");

public class CallCollect() : CallBuildingsBase("/BuildingService/Collect")
{
    [JsonProperty] public int productionValue { get; private set; }
}

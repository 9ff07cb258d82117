using torvane.buildings;

namespace Torvane.Core;

public class Building
{
    public delegate Building Factory(BuildingStaticModel template, BuildingDynamicModel data);

    public Building(BuildingStaticModel template, BuildingDynamicModel data) => Init(template, data);

    public BuildingStaticModel Template { get; private set; } = null!;
    public BuildingDynamicModel Data { get; private set; } = null!;

    public string Id => Data.id;
    public int Level => Data.level;
    public bool IsBuilding => Data.bIsBuilding != 0;

    public void Init(BuildingStaticModel template, BuildingDynamicModel data) => (Template, Data) = (template, data);
}

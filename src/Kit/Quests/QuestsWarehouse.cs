using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Game.Base.Warehouses;

namespace Torvane.Frameworks.Quests.Warehouses;

public sealed class QuestsWarehouse(World world) : DataWarehouse<Quest>(world);

/// <summary>The player's quest groups. Adds to each group the quests that the group's record lists.</summary>
public sealed class QuestsGroupsWarehouse(World world, IWarehouse<Quest> quests) : DataWarehouse<QuestGroup>(world)
{
    public override bool ResolveReferences(QuestGroup group)
    {
        var foundAll = true;
        foreach (var id in group.Data.quests ?? [])
        {
            if (quests.Find(id) is { } quest) group.Quests[quest.Id] = quest;
            else foundAll = false;
        }
        return foundAll;
    }
}

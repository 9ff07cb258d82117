using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>Shows what of a room's furniture is bought, and what could be: chairs, parts of the room, or single pieces.</summary>
public sealed class PaxZoneElementsSubController(BaseRoomController zone)
{
    public const string ADD_SLOT = "ADD_SLOT", BUILD_ZONE = "BUILD_ZONE";

    private const float Zoom = 0.2f;

    /// <summary>It came with an earlier level of the room, or is bought now.</summary>
    public bool IsRoomElementBuilt(string roomElementId)
    {
        var improvements = zone.Improvements;
        if (improvements.TierIndex < 0) return false;
        var level = improvements.GetRequiredZoneLevelForRoomImprovement(roomElementId);
        return level > 0 && level <= improvements.TierIndex
            || improvements.GetImprovementByRoomElementid(roomElementId) is { Level: > 0 };
    }

    public IEnumerable<string> GetBuiltRoomElementIds() =>
        zone.IsBuilt ? zone.Improvements.UniqueRoomElementIds.Where(IsRoomElementBuilt) : [];

    public void UpdateActiveImprovementViews() => zone.View?.Furnish(IsRoomElementBuilt);

    /// <summary>What the player has chosen in the room's menu stands out; without a choice all looks as it is.</summary>
    public void UpdateImprovementViewHighlights(string elementId, ImprovementModel? selected)
    {
        if (zone.View is not { } view) return;
        var isAtMax = selected?.IsAtMaxLevel == true;
        view.HighlightChairs(zone.GetActiveChairsCount, elementId == ADD_SLOT ? isAtMax : null);
        var isPart = elementId.StartsWith(BUILD_ZONE, StringComparison.Ordinal);
        HighlightParts(isPart, isAtMax, selected?.staticModel.extraData ?? "");
        UpdateActiveImprovementViews();
        view.HighlightPiece(elementId, IsRoomElementBuilt(elementId));
    }

    /// <summary>Where to look, and how near. False when there is nothing to see: then it is the room itself.</summary>
    public bool TryGetImprovementWorldPoint(string elementId, ImprovementModel? selected, out Vector3 position, out float zoom)
    {
        zoom = Zoom;
        var isAtMax = selected?.IsAtMaxLevel == true;
        var found = elementId switch
        {
            ADD_SLOT => zone.View?.ChairAt(zone.GetActiveChairsCount - (isAtMax ? 1 : 0)),
            _ when elementId.StartsWith(BUILD_ZONE, StringComparison.Ordinal) => PartToShow(selected, isAtMax)?.View?.ZoomPoint,
            _ => zone.View?.FindPiece(elementId) ?? (zone.Hierarchy.Find(elementId) as PaxZoneController)?.View?.ZoomPoint,
        };
        position = (found ?? zone.View?.ZoomPoint)?.Position ?? Vector3.Zero;
        return found is not null;
    }

    private BaseRoomController? PartToShow(ImprovementModel? selected, bool isAtMax)
    {
        var parts = zone.ChildrenOf(selected?.staticModel.extraData ?? "").ToList();
        return parts.ElementAtOrDefault(parts.Count(IsBought) - (isAtMax ? 1 : 0));
    }

    /// <summary>Builders may still be busy with it.</summary>
    private static bool IsBought(PaxZoneController part) => part.IsBuilt || part.Build.IsBuilding;

    private void HighlightParts(bool isChosen, bool isAtMax, string kind)
    {
        var hasShownNext = !isChosen || isAtMax;
        foreach (var part in zone.ChildrenOf(""))
        {
            if (part.View is not { } view) continue;
            view.ResetMaterial();
            part.RefreshRoof();
            if (kind != "" && part.model.template.zoneType != kind) continue;
            if (part.IsBuilt && isChosen && isAtMax) view.ShowAsSelected();
            else if (!IsBought(part) && !hasShownNext)
            {
                hasShownNext = true;
                view.ShowLevelTemporary(1);
            }
        }
    }
}

using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.Economy;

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

    public void UpdateActiveImprovementViews()
    {
        zone.View?.Furnish(IsRoomElementBuilt);
        if (!zone.IsBuilt) return;
        var improvements = zone.Improvements;
        var prizes = zone.Improvements.GetProgressPrizes();
        var stars = prizes.Count(prize => improvements.Progress >= prize);
        zone.View?.Certify(stars, prizes.Length);
    }

    /// <summary>What the player has chosen in the room's menu stands out; without a choice all looks as it is.</summary>
    public void UpdateImprovementViewHighlights(string elementId, ImprovementModel? selected)
    {
        if (zone.View is not { } view) return;
        var isAtMax = selected is not { IsAtMaxLevel: false };
        view.HighlightChairs(zone.GetActiveChairsCount, elementId == ADD_SLOT ? isAtMax : null);
        HighlightParts(elementId, selected, isAtMax);
        UpdateActiveImprovementViews();
        view.HighlightPiece(elementId, IsRoomElementBuilt(elementId));
    }

    /// <summary>Where the camera sees such furniture, and how near. False when there is nothing to see: then it is the room itself.</summary>
    /// <param name="isBought">The last one of its kind is meant, not the next.</param>
    public bool TryGetImprovementWorldPoint(
        string elementId, ImprovementModel? selected, out Vector3 position, out float zoom, bool isBought = false)
    {
        zoom = Zoom;
        var isAtMax = isBought || selected is not { IsAtMaxLevel: false };
        var found = elementId switch
        {
            ADD_SLOT => zone.View?.ChairAt(zone.GetActiveChairsCount - (isAtMax ? 1 : 0)),
            _ when IsPartOfRoom(elementId) => PartToShow(selected, isAtMax)?.View?.ZoomPoint,
            _ => zone.View?.FindPiece(elementId) ?? (zone.Hierarchy.Find(elementId) as PaxZoneController)?.View?.ZoomPoint,
        };
        position = (found ?? zone.View?.ZoomPoint)?.Position ?? Vector3.Zero;
        return found is not null;
    }

    /// <summary>Chairs and parts of a room: each level brings one more of them.</summary>
    public static bool ComesInNumbers(string elementId) => elementId == ADD_SLOT || IsPartOfRoom(elementId);

    private static bool IsPartOfRoom(string elementId) => elementId.StartsWith(BUILD_ZONE, StringComparison.Ordinal);

    /// <summary>The next one to come, or the last one once there are no more.</summary>
    private BaseRoomController? PartToShow(ImprovementModel? selected, bool isAtMax)
    {
        var parts = zone.ChildrenOf(selected?.staticModel.extraData ?? "");
        return isAtMax ? parts.LastOrDefault(IsBought) : parts.FirstOrDefault(part => !IsBought(part));
    }

    /// <summary>Builders may still be busy with it.</summary>
    private static bool IsBought(PaxZoneController part) => part.IsBuilt || part.Build.IsBuilding;

    /// <summary>Some pieces are a part of the room by themselves, as the stands of the shop.</summary>
    private void HighlightParts(string elementId, ImprovementModel? selected, bool isAtMax)
    {
        foreach (var part in zone.ChildrenOf(""))
        {
            part.View?.ResetMaterial();
            part.RefreshRoof();
        }
        if (!IsPartOfRoom(elementId)) Highlight(zone.Hierarchy.Find(elementId) as PaxZoneController);
        else if (!isAtMax) Highlight(PartToShow(selected, isAtMax));
        else
            foreach (var part in zone.ChildrenOf(selected?.staticModel.extraData ?? ""))
                if (part.IsBuilt) Highlight(part);
    }

    private static void Highlight(PaxZoneController? part)
    {
        if (part is { IsBuilt: true }) part.View?.ShowAsSelected();
        else if (part is { Build.IsBuilding: false }) part.View?.ShowLevelTemporary(1);
    }
}

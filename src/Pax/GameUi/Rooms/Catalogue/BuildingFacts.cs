namespace Torvane.Pax.GameUi;

public enum eBuildingSquareWidgetState
{
    IMPROVEMENTS_NEEDED, UPGRADEABLE, UNBUILT, BUILDABLE, BUILDABLE_NO_MONEY,
    SOLVE_NEEDED, UNBUILT_SOLVE_NEEDED, MAXED, UPGRADING,
}

/// <summary>All that decides what the catalogue says of a room.</summary>
/// <param name="HasRoof">Somebody else's house still.</param>
/// <param name="IsFurnished">Nothing more can be bought for it on this level.</param>
/// <param name="AreDependenciesMet">Other rooms and research allow its next level.</param>
/// <param name="Price">Of its next level.</param>
public readonly record struct BuildingFacts(
    bool IsAtMaxLevel, bool IsBuilding, bool IsBuilt, bool HasRoof, bool IsFurnished, bool ParentAllowsToBuild,
    bool AreDependenciesMet, double Price)
{
    public static BuildingFacts Of(BaseRoomController room, PaxZoneDependenciesService dependencies) => new(
        room.IsAtMaxLevel, room.Build.IsBuilding, room.IsBuilt, room.ShouldShowRoof, room.Improvements.Progress >= 1,
        room.ParentAllowsToBuild, dependencies.AreAllDependenciesMet(room), room.NextCost);

    /// <summary>
    /// A level that is only too dear looks like one that wants furniture: there is nothing to do but to earn. What the vault
    /// can't hold has to be solved.
    /// </summary>
    public eBuildingSquareWidgetState GetState(double money, double vaultCapacity)
    {
        var canPay = Price <= money;
        if (IsAtMaxLevel) return eBuildingSquareWidgetState.MAXED;
        if (IsBuilding) return eBuildingSquareWidgetState.UPGRADING;
        if (!IsBuilt && !HasRoof)
            return !ParentAllowsToBuild || !AreDependenciesMet || Price > vaultCapacity
                ? eBuildingSquareWidgetState.UNBUILT_SOLVE_NEEDED
                : canPay ? eBuildingSquareWidgetState.BUILDABLE : eBuildingSquareWidgetState.BUILDABLE_NO_MONEY;
        if (!IsFurnished) return IsBuilt ? eBuildingSquareWidgetState.IMPROVEMENTS_NEEDED : eBuildingSquareWidgetState.UNBUILT;
        return !AreDependenciesMet || Price > vaultCapacity ? eBuildingSquareWidgetState.SOLVE_NEEDED
            : canPay ? eBuildingSquareWidgetState.UPGRADEABLE : eBuildingSquareWidgetState.IMPROVEMENTS_NEEDED;
    }
}

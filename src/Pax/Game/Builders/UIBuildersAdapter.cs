using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>Tells the shop which builder teams the player has and can buy. Teams have indices from 0 on, and are sold in this order.</summary>
public sealed class UIBuildersAdapter(IBuildersService builders, IZonesSystem zones, World world)
{
    public string GetBuilderTeamName(int teamIndex) => world.Texts.Get($"UI_BUILDER_TEAM_{teamIndex + 1}_NAME");
    public bool IsBuilderTeamBought(int teamIndex) => teamIndex < GetCurrentBuilderTeams();

    /// <summary>Whether this is the next team that the player can buy. Not used in this game.</summary>
    public bool IsBuilderTeamAvailable(int teamIndex) => teamIndex == GetCurrentBuilderTeams();
    public int GetCurrentBuilderTeams() => builders.Builders.Count;
    public int GetMaxBuilderTeams() => builders.MaxBuilders;
    public bool HasMaxBuilderTeams() => builders.HasMaxBuilders;

    /// <summary>Whether any zone has a level left that nobody builds yet. Otherwise, the player has no use for another team.</summary>
    public bool IsMoreToBuild() => zones.All<PaxZoneController>().Exists(static zone =>
        zone.IsForPlayer && zone.model.level + (zone.Build.IsBuilding ? 1 : 0) < zone.model.template.maxLevel);
}

using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>The teams, as the shop offers them one after the other.</summary>
public sealed class UIBuildersAdapter(IBuildersService builders, IZonesSystem zones, World world)
{
    public string GetBuilderTeamName(int teamIndex) => world.Texts.Get($"UI_BUILDER_TEAM_{teamIndex + 1}_NAME");
    public bool IsBuilderTeamBought(int teamIndex) => teamIndex < GetCurrentBuilderTeams();
    public bool IsBuilderTeamAvailable(int teamIndex) => teamIndex == GetCurrentBuilderTeams();
    public int GetCurrentBuilderTeams() => builders.Builders.Count;
    public int GetMaxBuilderTeams() => builders.MaxBuilders;
    public bool HasMaxBuilderTeams() => builders.HasMaxBuilders;

    /// <summary>Some room could still grow beyond what is being built.</summary>
    public bool IsMoreToBuild() => zones.All<PaxZoneController>().Exists(static zone =>
        zone.IsForPlayer && zone.model.level + (zone.Build.IsBuilding ? 1 : 0) < zone.model.template.maxLevel);
}

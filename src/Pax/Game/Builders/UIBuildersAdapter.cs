using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>The teams, as the shop offers them one after the other.</summary>
public sealed class UIBuildersAdapter(IBuildersService builders, World world)
{
    public string GetBuilderTeamName(int teamIndex) => world.Texts.Get($"UI_BUILDER_TEAM_{teamIndex + 1}_NAME");
    public bool IsBuilderTeamBought(int teamIndex) => teamIndex < GetCurrentBuilderTeams();
    public bool IsBuilderTeamAvailable(int teamIndex) => teamIndex == GetCurrentBuilderTeams();
    public int GetCurrentBuilderTeams() => builders.Builders.Count;
    public int GetMaxBuilderTeams() => builders.MaxBuilders;
    public bool HasMaxBuilderTeams() => builders.HasMaxBuilders;
}

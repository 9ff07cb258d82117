namespace Torvane.Core;

public class Arena(ArenaStaticModel template) : IModel
{
    public ArenaStaticModel Template { get; set; } = template;

    public string Id { get => Template.id; set => Template.id = value; }
    public int MinElo => Template.min_elo;
    public int MaxElo => Template.max_elo;
    public string GachaOnWinId => Template.gacha_on_win;
}

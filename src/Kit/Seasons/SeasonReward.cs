namespace Torvane.Core;

public interface ISeasonReward : IModel
{
    SeasonRewardStaticModel Template { get; }
    void AssociateWith(SeasonRewardStaticModel template);

    int Percentage { get; }
    int Position { get; }
    int MinElo { get; }
    int MaxElo { get; }
    string Rank { get; }
    string GetResourceName(int index);
    int GetResourceAmount(int index);
    string GetItemName(int index);
    int GetItemAmount(int index);
    string GachaId { get; }
}

public delegate ISeasonReward SeasonRewardFactory();

public class SeasonReward : ISeasonReward
{
    public SeasonRewardStaticModel Template { get; private set; } = new();

    public string Id { get => Template.id; set => Template.id = value; }
    public int Percentage => Template.percent;
    public int Position => Template.position;
    public int MinElo => Template.min_elo;
    public int MaxElo => Template.max_elo;
    public string Rank => Template.rank;
    public string GachaId => Template.gacha;

    public void AssociateWith(SeasonRewardStaticModel template) => Template = template;

    public string GetResourceName(int index) => Template.resources.At(index, "none");
    public int GetResourceAmount(int index) => Template.amounts.At(index, 0);
    public string GetItemName(int index) => Template.items.At(index, "");
    public int GetItemAmount(int index) => Template.item_amounts.At(index, 0);
}

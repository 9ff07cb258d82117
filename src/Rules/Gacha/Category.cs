namespace torvane.gacha;

/// <summary>Prizes of one kind, each as likely as the others.</summary>
public class Category(Random random)
{
    internal readonly Random Random = random;

    public List<PrizeCategory> prizes = [];

    public virtual PrizeCategory GetRandomPrize() => prizes[Random.Below(prizes.Count)];

    public virtual void RemoveJsonFromPrizes(string json) => prizes.RemoveAll(prize => prize.json == json);
}

/// <summary>What a category can give. The text is for whoever grants the prize; "%a,b" gives one of a and b.</summary>
public sealed class PrizeCategory
{
    public string? type;
    public string json = "";
}

using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Somebody who would like to work here. Whoever has answered is pale, with a mark for yes or no.</summary>
public sealed class CandidateCard : ChoiceCard
{
    private const float Pale = 0.5f;

    /// <summary>What turns pale: all but her rarity, which can still be read.</summary>
    public Group[] Person { get; set; } = [];

    public Picture Yes { get; set; } = null!;
    public Picture No { get; set; } = null!;

    public void ShowAnswer(bool? isHired)
    {
        foreach (var part in Person) part.Alpha = isHired is null ? 1 : Pale;
        Yes.Object.ActiveSelf = isHired == true;
        No.Object.ActiveSelf = isHired == false;
    }
}

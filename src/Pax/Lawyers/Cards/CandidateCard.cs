using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Card of a candidate in the hiring menu. When she has answered an offer, the card turns pale and gets a tick or a cross.</summary>
public sealed class CandidateCard : ChoiceCard
{
    private const float Pale = 0.5f;

    /// <summary>
    /// The parts of the card that turn pale once the candidate has answered an offer. The word for her rarity isn't among them, so that it stays
    /// readable.
    /// </summary>
    public Group[] Person { get; set; } = [];

    public Picture Yes { get; set; } = null!;
    public Picture No { get; set; } = null!;

    /// <param name="hasAccepted">Whether the candidate has accepted the offer; null if she hasn't received one.</param>
    public void ShowAnswer(bool? hasAccepted)
    {
        var hasAnswered = hasAccepted is not null;
        foreach (var part in Person) part.Alpha = hasAnswered ? Pale : 1;
        Yes.Object.ActiveSelf = hasAccepted == true;
        No.Object.ActiveSelf = hasAccepted == false;
    }
}

using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>One lawyer. Each menu has those of these parts that it wants.</summary>
public sealed class LawyerDetailInfoWidget : Component
{
    [Inject] private readonly UILawyerAdapter _adapter = null!;

    public Portrait Portrait { get; set; } = null!;
    public Label PersonName { get; set; } = null!;
    public Label? Salary { get; set; }

    /// <summary>Hidden while she has none.</summary>
    public Label? AssignedRoom { get; set; }
    public LawyerAttributesWidget? Attributes { get; set; }

    /// <summary>Only of someone who is in one.</summary>
    public Picture? Mood { get; set; }
    public LawyerController? Lawyer { get; private set; }

    public void SetLawyer(LawyerController lawyer)
    {
        Lawyer = lawyer;
        var rarity = lawyer.LawyerModel.rarity;
        Portrait.Show(_adapter.GetLawyerImage(lawyer), rarity.Look(), rarity.TextKey());
        PersonName.Text = lawyer.GetName();
        Salary?.Text = _adapter.GetSalaryText(lawyer.GetSalary());
        AssignedRoom?.Text = _adapter.GetAssignedRoomName(lawyer);
        Attributes?.SetAttributes(lawyer.LawyerModel.Attributes);
        if (Mood is null) return;
        Mood.Object.ActiveSelf = lawyer.LawyerModel.CurrentState != eLawyerHappinessState.NEUTRAL;
        Mood.Image = lawyer.LawyerModel.CurrentState == eLawyerHappinessState.ANGRY ? "mood-angry" : "mood-happy";
    }
}

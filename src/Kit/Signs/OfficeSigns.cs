using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>A sign with the level of a room, and a star for each prize of that level. Stars of prizes that are already won are filled.</summary>
public sealed class CertificateView : WorldSign
{
    private Label _tier = null!;
    private Repeated<Picture> _stars = null!;

    public static void Build(SceneObject sign)
    {
        Label tier = null!;
        Arrangement stars = null!;
        var view = Compose<CertificateView>(sign, 130, 44, ui => StorageBubbleView.OnSheet(
            ui, tier = ui.Label("Tier", TextStyle.RowTitle), stars = ui.Row().Gap(1)));
        view._tier = tier;
        view._stars = new Repeated<Picture>(stars, static (row, _) => row.Icon("star", 24));
    }

    public void Refresh(PaxZoneImprovementSubController improvements)
    {
        _tier.Text = $"{improvements.TierIndex + 1}";
        _stars.Show(improvements.GetProgressPrizes(),
            (star, prize) => star.Image = improvements.Progress >= prize ? "star" : "star-empty");
    }
}

/// <summary>A sign with an arrow, which shows that a room can be upgraded.</summary>
public sealed class OfficeUpgradeBubbleView : WorldSign
{
    public static void Build(SceneObject sign) => Compose<OfficeUpgradeBubbleView>(sign, 50, 52, ui =>
        Layout.Put(ui.Picture("bubble", 50, 52), Layout.Put(
            ui.Picture("badge-good", 32, 32).At(Points.Middle, Points.Middle, 0, 3),
            ui.Icon("arrow-up", 18).At(Points.Middle, Points.Middle))));

    public void SetData(SceneObject? pivot, float scale)
    {
        if (pivot is not null) Follow(pivot);
        Object.LocalScale = new Vector3(scale);
    }
}

using Pax.Engine;
using Torvane.Pools;
using Torvane.UI;

namespace Torvane.Pax.People;

/// <summary>What a sign over a person or a shelter pet shows: why a client is angry, where he is going, or what a shelter pet needs.</summary>
public enum eAlertType
{
    UNKNOWN, CLIENT_ANGRY_TIME, CLIENT_ANGRY_CHAIRS, CLIENT_OFFICE_CONSULTATION, CLIENT_OFFICE_RAY, CLIENT_OFFICE_SURGERY,
    CLIENT_SHOP, PET_FOOD, PET_BATH, PET_TOYS, PET_SICK,
}

/// <summary>A bubble with an icon over a person's head, which disappears after a few seconds.</summary>
public sealed class AlertBubbleView : WorldSign
{
    private const float ShownSeconds = 3.5f;

    private static readonly Dictionary<eAlertType, string> s_icons = new()
    {
        [eAlertType.CLIENT_ANGRY_TIME] = "clock", [eAlertType.CLIENT_ANGRY_CHAIRS] = "chair",
        [eAlertType.CLIENT_OFFICE_CONSULTATION] = "meeting", [eAlertType.CLIENT_OFFICE_RAY] = "scales",
        [eAlertType.CLIENT_OFFICE_SURGERY] = "gavel", [eAlertType.CLIENT_SHOP] = "shop", [eAlertType.PET_FOOD] = "snacks",
        [eAlertType.PET_BATH] = "soap", [eAlertType.PET_TOYS] = "toys", [eAlertType.PET_SICK] = "gavel",
    };

    private Picture _icon = null!;

    /// <summary>Returns the name of the icon for this sign; empty for UNKNOWN.</summary>
    public static string IconOf(eAlertType type) => s_icons.GetValueOrDefault(type, "");

    /// <summary>Returns the sign for clients who go to this kind of office, or UNKNOWN.</summary>
    public static eAlertType AlertOf(OfficeRoomController office) =>
        Enum.TryParse<eAlertType>($"CLIENT_OFFICE_{office.ProcedureType}", out var alert) ? alert : eAlertType.UNKNOWN;

    public static void Build(SceneObject sign)
    {
        var view = Compose<AlertBubbleView>(sign, 50, 52, ui =>
            Layout.Put(ui.Picture("bubble", 50, 52).Fill(), ui.Icon("paw", 34).At(Points.Middle, Points.Middle, 0, 3)));
        view._icon = sign.FindBelow("Icon")!.Get<Picture>()!;
        view.Rank = SignRank.Wish;
    }

    /// <summary>Shows the icon for a few seconds. Ignored while another one is shown.</summary>
    public void Show(eAlertType type)
    {
        if (IsShown || !s_icons.TryGetValue(type, out var icon)) return;
        _icon.Image = icon;
        Show();
        World.Tweens.Kill(this); // The timer of the previous icon may still run, if that was hidden early.
        World.Tweens.Sequence(this).Interval(ShownSeconds).Append(Hide);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        World.Tweens.Kill(this);
    }
}

/// <summary>Shows signs over people's heads: coins, hearts, bubbles, and problems that the player can click.</summary>
public sealed class PeopleSigns(ZoneSigns signs)
{
    private const float Seconds = 1.4f;

    private readonly InternalPool<WorldSign> _hearts = signs.Pool<WorldSign>("Signs/Heart", sign => BuildIcon(sign, "heart"), 2);
    private readonly InternalPool<WorldSign> _coins = signs.Pool<WorldSign>("Signs/Coin", sign => BuildIcon(sign, "money"), 2);

    public InternalPool<AlertBubbleView> Alerts { get; } = signs.Pool<AlertBubbleView>("Signs/Alert", AlertBubbleView.Build, 2);

    public void ShowMoney(SceneObject? anchor, bool follows) => ShowFor(_coins, anchor, follows);
    public void ShowHeart(SceneObject? anchor, bool follows) => ShowFor(_hearts, anchor, follows);

    /// <summary>
    /// Shows a sign for a problem. It disappears when the returned motion ends or is killed. Returns null if no sign could be created.
    /// </summary>
    /// <param name="kindOfOffice">The kind of office where it happened, shown as a second icon; UNKNOWN for none.</param>
    public Motion? ShowTrouble(SceneObject anchor, eAlertType type, Action onClick, eAlertType kindOfOffice, float seconds)
    {
        if (signs.Troubles.Spawn() is not { } sign) return null;
        sign.ShowTrouble(AlertBubbleView.IconOf(type), anchor, onClick, AlertBubbleView.IconOf(kindOfOffice));
        return sign.World.Tweens.Sequence(sign).Interval(seconds).OnEnd(_ => signs.Troubles.Despawn(sign));
    }

    private static void ShowFor(InternalPool<WorldSign> pool, SceneObject? anchor, bool follows)
    {
        if (anchor is null || pool.Spawn() is not { } sign) return;
        sign.Follow(anchor);
        if (!follows) sign.StayHere();
        sign.Show();
        sign.World.Tweens.Sequence(sign).Interval(Seconds).OnEnd(_ => pool.Despawn(sign));
    }

    private static void BuildIcon(SceneObject sign, string icon) =>
        WorldSign.Compose<WorldSign>(sign, 40, 40, ui => ui.Icon(icon, 36).At(Points.Middle, Points.Middle))
            .TakesRoom = false;
}

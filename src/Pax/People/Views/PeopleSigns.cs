using Pax.Engine;
using Torvane.Pools;
using Torvane.UI;

namespace Torvane.Pax.People;

/// <summary>What somebody needs, or how they feel.</summary>
public enum eAlertType
{
    UNKNOWN, CLIENT_ANGRY_TIME, CLIENT_ANGRY_CHAIRS, CLIENT_OFFICE_CONSULTATION, CLIENT_OFFICE_RAY, CLIENT_OFFICE_SURGERY,
    CLIENT_SHOP, PET_FOOD, PET_BATH, PET_TOYS, PET_SICK,
}

/// <summary>A picture over somebody's head, for a few seconds.</summary>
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

    public static string IconOf(eAlertType type) => s_icons.GetValueOrDefault(type, "");

    /// <summary>The sign over a client who looks for this kind of office.</summary>
    public static eAlertType AlertOf(OfficeRoomController office) =>
        Enum.TryParse<eAlertType>($"CLIENT_OFFICE_{office.ProcedureType}", out var alert) ? alert : eAlertType.UNKNOWN;

    public static void Build(SceneObject sign)
    {
        var view = Compose<AlertBubbleView>(sign, 50, 52, ui =>
            Layout.Put(ui.Picture("bubble", 50, 52).Fill(), ui.Icon("paw", 34).At(Points.Middle, Points.Middle, 0, 3)));
        view._icon = sign.FindBelow("Icon")!.Get<Picture>()!;
        view.Rank = SignRank.Wish;
    }

    /// <summary>While one is shown, another one is not heeded.</summary>
    public void Show(eAlertType type)
    {
        if (IsShown || !s_icons.TryGetValue(type, out var icon)) return;
        _icon.Image = icon;
        Show();
        World.Tweens.Kill(this); // The last one may have been hidden before its time.
        World.Tweens.Sequence(this).Interval(ShownSeconds).Append(Hide);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        World.Tweens.Kill(this);
    }
}

/// <summary>What floats over people's heads.</summary>
public sealed class PeopleSigns(ZoneSigns signs)
{
    private const float Seconds = 1.4f;

    private readonly InternalPool<WorldSign> _hearts = signs.Pool<WorldSign>("Signs/Heart", sign => BuildIcon(sign, "heart"), 2);
    private readonly InternalPool<WorldSign> _coins = signs.Pool<WorldSign>("Signs/Coin", sign => BuildIcon(sign, "money"), 2);

    public InternalPool<AlertBubbleView> Alerts { get; } = signs.Pool<AlertBubbleView>("Signs/Alert", AlertBubbleView.Build, 2);

    public void ShowMoney(SceneObject? anchor, bool follows) => ShowFor(_coins, anchor, follows);
    public void ShowHeart(SceneObject? anchor, bool follows) => ShowFor(_hearts, anchor, follows);

    /// <summary>When the motion that it returns ends or is killed, the sign goes.</summary>
    /// <param name="where">The kind of office that it happened at.</param>
    public Motion? ShowTrouble(SceneObject anchor, eAlertType type, Action cure, eAlertType where, float seconds)
    {
        if (signs.Troubles.Spawn() is not { } sign) return null;
        sign.Tell(AlertBubbleView.IconOf(type), anchor, cure, AlertBubbleView.IconOf(where));
        return sign.World.Tweens.Sequence(sign).Interval(seconds).OnEnd(_ => signs.Troubles.Despawn(sign));
    }

    /// <summary>It goes by itself after a while.</summary>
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

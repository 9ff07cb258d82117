using System.Numerics;
using Pax.Engine;
using Torvane.Pools;
using Torvane.UI;

namespace Torvane.Pax.People;

/// <summary>
/// What somebody carries, one kind after the other. The game's couriers show all of it at once, in their booth's own sign.
/// </summary>
public sealed class DeliveryWorkerDocumentsBubbleView : WorldSign, IFrame
{
    private const float IdleSeconds = 1.5f;
    private static readonly string[] s_documents = ["MEDICINES", "BANDAGES", "TOOLS", "FOOD", "TOYS", "BATH"];

    private ZoneStorageSubController? _storage;
    private Picture _icon = null!;
    private Label _amount = null!;
    private int _shown;
    private float _secondsShown;
    private bool _isActive;

    /// <summary>None before the first one.</summary>
    public string? CurrentShowing => s_documents.ElementAtOrDefault(_shown);

    public static void Build(SceneObject sign) => Compose<DeliveryWorkerDocumentsBubbleView>(sign, 62, 64, ui => Layout.Put(
        ui.Picture("bubble", 62, 64).Fill(), ui.Icon("", 34).At(Points.Middle, Points.Middle, 0, 9),
        ui.Label("Amount", TextStyle.Caption).Size(50, 16).At(Points.Middle, Points.Middle, 0, -13))).FindParts();

    public void BindView(SceneObject pivot, ZoneStorageSubController storage)
    {
        _storage = storage;
        _shown = s_documents.Length;
        Follow(pivot);
    }

    /// <summary>From now on, whenever there is something to show.</summary>
    public override void Show()
    {
        if (_isActive) return;
        _isActive = true;
        if (_storage is { } storage) ChangeViewedDocument(storage);
    }

    public override void Hide()
    {
        _isActive = false;
        _shown = s_documents.Length;
        base.Hide();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _isActive = false;
    }

    /// <summary>The amount has changed. What is all gone makes room for the next kind.</summary>
    public void UpdateFromStorage()
    {
        if (CurrentShowing is not { } document || _storage is not { } storage) return;
        var amount = storage.GetTotalStoredElementsOfType(document);
        _amount.Text = $"x{amount}";
        if (amount == 0) base.Hide();
    }

    public void OnFrame(float seconds)
    {
        if (!_isActive || _storage is not { } storage || Anchor is null) return;
        _secondsShown += seconds;
        if (!IsShown) ChangeViewedDocument(storage);
        else if (_secondsShown >= IdleSeconds && NextDocument(storage) != _shown) base.Hide();
    }

    private void ChangeViewedDocument(ZoneStorageSubController storage)
    {
        _shown = NextDocument(storage);
        _secondsShown = 0;
        if (CurrentShowing is not { } document || !storage.HasElement(document, 1)) return;
        _icon.Image = PaperIcons.Of(document);
        UpdateFromStorage();
        base.Show();
    }

    /// <summary>The next kind of which there is any; else the same one again.</summary>
    private int NextDocument(ZoneStorageSubController storage)
    {
        for (var step = 0; step < s_documents.Length; step++)
            if ((_shown + step) % s_documents.Length is var next && next != _shown && storage.HasElement(s_documents[next], 1))
                return next;
        return _shown;
    }

    private void FindParts()
    {
        _icon = Object.FindBelow("Icon")!.Get<Picture>()!;
        _amount = Object.FindBelow("Amount")!.Get<Label>()!;
    }
}

public sealed class DeliveryWorkerDocumentsBubbleViewPool(ZoneSigns signs)
{
    private readonly InternalPool<DeliveryWorkerDocumentsBubbleView> _pool =
        signs.Pool<DeliveryWorkerDocumentsBubbleView>("Signs/Carried", DeliveryWorkerDocumentsBubbleView.Build, 2);

    public DeliveryWorkerDocumentsBubbleView? Spawn() => _pool.Spawn();
    public void Despawn(DeliveryWorkerDocumentsBubbleView view) => _pool.Despawn(view);

    /// <summary>A paper leaves the sign for a room, or comes from one.</summary>
    public void SendDocumentToZone(DeliveryWorkerDocumentsBubbleView from, string document, Vector3 target) =>
        signs.Fly(document, from.Object.Position, target, from.UpdateFromStorage);
    public void GetDocumentFromZone(DeliveryWorkerDocumentsBubbleView to, string document, Vector3 source) =>
        signs.Fly(document, source, to.Object.Position, to.UpdateFromStorage);
}

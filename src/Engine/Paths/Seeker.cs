using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Finds the way for one walker: it is asked, and answers in a later frame. Each keeps a distance of its own to corners, so
/// that a crowd does not walk in single file.
/// </summary>
public sealed class Seeker : Component, IFrame
{
    private Vector3 _from, _to;
    private bool _isAsked;
    private float _lane;

    /// <summary>Told when the answer is there: <see cref="Points"/>, or an <see cref="Error"/>.</summary>
    public Action<Seeker>? Completed { get; set; }

    /// <summary>From the first point to the last one, until it is asked again.</summary>
    public List<Vector3> Points { get; } = [];
    public string? Error { get; private set; }

    /// <summary>A new question takes the place of one that is still open.</summary>
    public void Ask(Vector3 from, Vector3 to) => (_from, _to, _isAsked) = (from, to, true);
    public void Cancel() => _isAsked = false;

    public void OnFrame(float seconds)
    {
        if (!_isAsked || !World.Paths.HasTime) return;
        _isAsked = false;
        Error = World.Paths.Find(_from, _to, _lane, Points);
        Completed?.Invoke(this);
    }

    protected override void OnCreated() => _lane = World.Random.Unit();
}

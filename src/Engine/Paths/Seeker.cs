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
    private int _question;
    private float _lane;

    /// <summary>Told when the answer is there: <see cref="Points"/>, or an <see cref="Error"/>.</summary>
    public Action<Seeker>? Completed { get; set; }

    /// <summary>From the first point to the last one, until it is asked again.</summary>
    public List<Vector3> Points { get; } = [];
    public string? Error { get; private set; }

    /// <summary>A new question takes the place of one that is still open.</summary>
    public void Ask(Vector3 from, Vector3 to)
    {
        _from = from;
        _to = to;
        if (_isAsked) return;
        _isAsked = true;
        World.Paths.Queue(this, ++_question);
    }

    public void Cancel() => _isAsked = false;

    /// <summary>Still: it may have given up since it joined the line, and asked for another way.</summary>
    internal bool Asks(int question) => _isAsked && question == _question && !IsDestroyed;

    public void OnFrame(float seconds)
    {
        if (!_isAsked || !World.Paths.IsTurnOf(this)) return;
        _isAsked = false;
        try { Error = World.Paths.Find(_from, _to, _lane, Points); }
        catch (Exception exception)
        {
            World.Failed(this, exception);
            Error = exception.Message;
        }
        Completed?.Invoke(this);
    }

    protected override void OnCreated() => _lane = World.Random.Unit();
}

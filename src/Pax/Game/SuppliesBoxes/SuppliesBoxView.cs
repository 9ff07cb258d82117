using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;
using Torvane.Pax.Game.City;
using Torvane.Pax.Game.Utils.Animations;

namespace Torvane.Pax.Game;

public enum eSuppliesBoxState { OFF, TRAVELING, OPENING, FALLING }

public readonly record struct SuppliesBoxContentData(string supplyId, string zoneId, int amount);

public interface ISuppliesBoxEventsListener
{
    void OnSuppliesBoxOpened(SuppliesBoxView box);
    void OnSuppliesBoxFell(SuppliesBoxView box);
}

/// <summary>
/// A box rides along its belt, opens, and falls through the trap door at the end. Each clip calls for the next one.
/// </summary>
public sealed class SuppliesBoxView : Component, IAnimationFinishedListener
{
    public const string Template = "SuppliesBoxes/Box";
    public const string TRAVEL = "clip_cinta_box", OPEN = "clip_cinta_box_open", FALL = "clip_cinta_box_delete";

    private const float BeltLength = 1.5f, SecondsBetweenSounds = 8;
    private static readonly ClipBehaviour[] s_told = [new AnimationFinishedInformer()];
    private static readonly ClipSet s_clips = new(
        new Clip(TRAVEL, 2.2f) { Behaviours = s_told, Moves = (box, way) => Place(box, way * BeltLength, 0, 1) },
        new Clip(OPEN, 0.5f)
        {
            Behaviours = [.. s_told, new AnimationSounds(PaxSounds.BOX_OPENED, SecondsBetweenSounds)],
            Moves = (box, t) => Place(box, BeltLength, 0, 1 + 0.25f * MathF.Sin(t * MathF.PI)),
        },
        new Clip(FALL, 0.6f)
        {
            Behaviours = s_told, Moves = (box, t) => Place(box, BeltLength + 0.35f * t, -0.6f * t * t, 1 - 0.6f * t),
        });

    private readonly Dictionary<string, SuppliesBoxContentData> _content = [];
    private eSuppliesBoxState _state;
    private ISuppliesBoxEventsListener? _listener;
    private Animator? _trapDoor;
    private Animator _animator = null!;

    public IReadOnlyCollection<SuppliesBoxContentData> ContentData => _content.Values;
    public Vector3 PapersPoint => _animator.Object.Position + Vector3.UnitY * 0.5f;

    public static void Build(SceneObject box)
    {
        var body = box.AddChild("Body");
        body.Add(new Model(Papers.Box(Paint.Cardboard)));
        body.Add<SoundSource>();
        body.Add(new AudioSourceRandomPitch(0.85f, 1.2f));
        var animator = body.Add<Animator>(made => made.Clips = s_clips);
        box.Add<SuppliesBoxView>(view => view._animator = animator);
    }

    public void StartAnimation(Vector3 start, Animator? trapDoor, ISuppliesBoxEventsListener listener)
    {
        _listener = listener;
        _trapDoor = trapDoor;
        Object.Position = start;
        _content.Clear();
        Play(eSuppliesBoxState.TRAVELING, TRAVEL);
    }

    public void AddContent(string supplyId, string zoneId) =>
        _content[supplyId] = _content.TryGetValue(supplyId, out var known)
            ? known with { amount = known.amount + 1 } : new(supplyId, zoneId, 1);

    public void OnAnimationFinished()
    {
        switch (_state)
        {
            case eSuppliesBoxState.TRAVELING:
                Play(eSuppliesBoxState.OPENING, OPEN);
                _listener?.OnSuppliesBoxOpened(this);
                break;
            case eSuppliesBoxState.OPENING:
                _trapDoor?.Play(FALL);
                Play(eSuppliesBoxState.FALLING, FALL);
                break;
            case eSuppliesBoxState.FALLING:
                _state = eSuppliesBoxState.OFF;
                _listener?.OnSuppliesBoxFell(this);
                break;
        }
    }

    /// <summary>Without the clip it is at its end at once: papers must arrive.</summary>
    private void Play(eSuppliesBoxState state, string clip)
    {
        _state = eSuppliesBoxState.OFF; // The clip that is left now tells its end, and that is known already.
        var isPlaying = _animator.Play(clip);
        _state = state;
        if (!isPlaying) OnAnimationFinished();
    }

    private static void Place(SceneObject box, float along, float up, float size)
    {
        box.LocalPosition = new Vector3(0, up, along);
        box.LocalScale = new Vector3(size);
    }
}

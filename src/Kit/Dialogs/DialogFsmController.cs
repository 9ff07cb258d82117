using Pax.Engine;
using Torvane.Cameras;
using Torvane.FSM;
using Torvane.UI;

namespace Torvane.Dialog.Fsm;

/// <summary>A conversation that is a state machine: each state says or shows something, and waits for the player.</summary>
public class DialogFsm : AsyncLoadedFsm
{
    public DialogFsmController? Owner => controller as DialogFsmController;

    public override void SetReferences(object controller)
    {
        base.SetReferences(controller);
        foreach (var state in Graph.States)
            foreach (var action in state.Actions) SetActionReferences(action);
    }

    protected virtual void SetActionReferences(StateAction action) { }
}

public static class SubFSMLoading
{
    /// <summary>In the next frame. None, and a logged error, when there is no such machine.</summary>
    public static async Task<AsyncLoadedFsm?> LoadAsync(this SubFSMLoader loader, World world, string name)
    {
        await world.Loop.NextFrame();
        return loader.Load(name);
    }
}

/// <summary>Finds conversations by their name among the templates, and runs one at a time.</summary>
public sealed class DialogFsmController : Component, IFrame
{
    private SubFSMLoader? _fsmLoader;

    [Inject] private readonly IDialogService _dialogs = null!;
    [Inject] private readonly ISelectService _select = null!;
    [Inject] private readonly ICameraService _camera = null!;
    [Inject] private readonly IPointerServiceAdapter _hands = null!;

    public string folderPath { get; set; } = "";
    public string prefix { get; set; } = "";
    public DialogFsm? CurrentFsm { get; private set; }

    /// <summary>However the conversation has ended.</summary>
    public event Action? DialogFinished;

    public void Initialize() => _fsmLoader = new SubFSMLoader(folderPath, prefix, Object);

    /// <summary>Ready to be told from its beginning, but not begun. None, and a logged error, when there is no such conversation.</summary>
    public DialogFsm? LoadDialog(string name)
    {
        if (_fsmLoader?.Load(name) is not DialogFsm dialog) return null;
        dialog.Initialize();
        dialog.SetReferences(this);
        dialog.Disable();
        return dialog;
    }

    /// <summary>One that still runs ends here.</summary>
    public void StartDialog(DialogFsm dialog)
    {
        if (CurrentFsm != dialog) FinishCurrentDialog();
        CurrentFsm = dialog;
        dialog.Object.ActiveSelf = true;
        dialog.Enable();
    }

    /// <summary>As soon as it is made, which holds up nobody in this frame.</summary>
    public void StartDialog(string name) => World.Loop.Start(async () =>
    {
        if (_fsmLoader is { } loader && await loader.LoadAsync(World, name) is DialogFsm && LoadDialog(name) is { } dialog) StartDialog(dialog);
    });

    public void OnFrame(float seconds) => CurrentFsm?.Tick(seconds);

    /// <summary>Broken off in the middle, it leaves neither its popup and a hand behind nor taps and view locked.</summary>
    public void FinishCurrentDialog()
    {
        if (CurrentFsm is null) return;
        End();
        if (_dialogs.IsVisible) _dialogs.Hide(null);
        _select.Unlock();
        _camera.Unlock();
        _hands.HidePointers(static () => { });
    }

    /// <summary>It has said all, and let go of what it wanted to.</summary>
    internal void End()
    {
        if (CurrentFsm is not { } dialog) return;
        CurrentFsm = null;
        dialog.Disable();
        if (dialog.Object.Exists()) dialog.Object.ActiveSelf = false;
        World.Log.Tell(DialogFinished, static listener => listener(), "A conversation");
    }

    protected override void OnDestroyed() => FinishCurrentDialog();
}

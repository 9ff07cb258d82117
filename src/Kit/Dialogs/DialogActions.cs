using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Dialog.Fsm.Actions;

/// <summary>
/// Base of the actions that control a conversation. The state machine doesn't wait for them: an action that takes longer can send an event at its
/// end.
/// </summary>
public abstract class DialogBaseAction : StateAction
{
    [Inject] protected readonly IDialogService _dialogService = null!;
    [Inject] protected readonly ISelectService _selectService = null!;
    [Inject] protected readonly ICameraService _cameraService = null!;

    protected sealed override void OnEnter()
    {
        Finish();
        Do();
    }

    protected abstract void Do();
}

/// <summary>Opens the popup of the conversation, and locks the camera and all taps. <see cref="HideDialogPopup"/> can unlock them.</summary>
public sealed class ShowDialogPopup : DialogBaseAction
{
    public GraphEvent? finishedEvent;

    protected override void Do()
    {
        _selectService.LockAll();
        _cameraService.Lock();
        _dialogService.Show(() => SendEvent(finishedEvent));
    }
}

public sealed class HideDialogPopup : DialogBaseAction
{
    public bool unlockInputOnExit, unlockCameraOnExit;
    public GraphEvent? finishEvent;

    protected override void Do() => _dialogService.Hide(() =>
    {
        if (unlockInputOnExit) _selectService.Unlock();
        if (unlockCameraOnExit) _cameraService.Unlock();
        SendEvent(finishEvent);
    });
}

public sealed class ShowDialogMessage : DialogBaseAction
{
    public string messageKey = "", messageSheet = "", messageFormatVariable = "", titleKey = "", titleSheet = "", colorCode = "";
    public eTextSpeed textSpeed;
    public eAlignment titleAlignment;
    public bool withTitle, useDefaultColors = true;
    public GraphEvent? finishedEvent;

    protected override void Do()
    {
        var color = useDefaultColors || colorCode == "" ? DialogMessageData.DEFAULT_COLOR_CODE : colorCode;
        _selectService.Lock(DialogPopup.BackgroundButton); // The player can tap only this button.
        _dialogService.ShowMessage(new DialogMessageData(messageKey, messageSheet, color, textSpeed, messageFormatVariable),
            withTitle ? new DialogTitleData(titleKey, titleSheet, titleAlignment) { colorCode = color } : null,
            () => SendEvent(finishedEvent));
    }
}

public sealed class ShowDialogCharacter : DialogBaseAction
{
    public string characterId = "", expression = "";
    public bool focus, flipped;
    public eCharacterAlignment entryPoint, alignment;
    public Vector2 offset;

    protected override void Do() => _dialogService.ShowCharacter(new DialogCharacterData(characterId, expression)
    {
        focus = focus, flipped = flipped, entryPoint = entryPoint, alignment = alignment, offset = offset,
    });
}

public sealed class HideDialogCharacter : DialogBaseAction
{
    public string characterId = "";
    public eCharacterAlignment exitPoint;

    protected override void Do() => _dialogService.HideCharacter(characterId, exitPoint);
}

/// <summary>Base of actions that change a character who is visible in the conversation. Without that character nothing happens.</summary>
public abstract class ChangeDialogCharacter : DialogBaseAction
{
    public string characterId = "";

    protected sealed override void Do()
    {
        if (_dialogService.GetActiveCharacterData(characterId) is { } shown) _dialogService.ShowCharacter(Change(shown));
    }

    protected abstract DialogCharacterData Change(DialogCharacterData shown);
}

public sealed class ChangeDialogCharacterAlignment : ChangeDialogCharacter
{
    public eCharacterAlignment alignment;
    public Vector2 offset;

    protected override DialogCharacterData Change(DialogCharacterData shown) =>
        shown with { alignment = alignment, offset = offset };
}

public sealed class ChangeDialogCharacterExpression : ChangeDialogCharacter
{
    public string expression = "";

    protected override DialogCharacterData Change(DialogCharacterData shown) => shown with { expression = expression };
}

public sealed class ChangeDialogCharacterFocus : ChangeDialogCharacter
{
    public bool focus;

    protected override DialogCharacterData Change(DialogCharacterData shown) => shown with { focus = focus };
}

public sealed class ShowDialogExtraImage : DialogBaseAction
{
    public string imageName = "";

    protected override void Do() => _dialogService.ShowExtraImage(imageName);
}

public sealed class HideDialogExtraImage : DialogBaseAction
{
    protected override void Do() => _dialogService.HideExtraImage();
}

/// <summary>Ends the conversation of which this state machine is a part.</summary>
public sealed class FinishDialog : DialogBaseAction
{
    protected override void Do()
    {
        for (var machine = Machine; machine is not null; machine = machine.Parent)
        {
            if (machine is not DialogFsm { Owner: { } owner }) continue;
            owner.EndWithoutClosingPopup();
            return;
        }
    }
}

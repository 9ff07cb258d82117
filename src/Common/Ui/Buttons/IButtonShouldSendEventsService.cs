namespace Torvane.UI;

/// <summary>Decides whether the player can scroll a list by a drag that begins on a button in it.</summary>
public interface IButtonShouldSendEventsService
{
    bool ShouldSendEvents(ButtonBase button);
}

/// <summary>Keeps a list from scrolling if the drag begins on the button that a guide points at.</summary>
public sealed class PaxButtonShouldSendEventsService(FilteredInputModule filteredInputModule) : IButtonShouldSendEventsService
{
    public bool ShouldSendEvents(ButtonBase button) =>
        !filteredInputModule.isFilterEnabled || filteredInputModule.clickableObject != button.Name;
}

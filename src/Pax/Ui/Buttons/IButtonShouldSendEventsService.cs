namespace Torvane.UI;

/// <summary>Decides whether a drag that began on a button moves the list around it.</summary>
public interface IButtonShouldSendEventsService
{
    bool ShouldSendEvents(ButtonBase button);
}

/// <summary>The button that a guide waits for stays where the guide points.</summary>
public sealed class PaxButtonShouldSendEventsService(FilteredInputModule filteredInputModule) : IButtonShouldSendEventsService
{
    public bool ShouldSendEvents(ButtonBase button) =>
        !filteredInputModule.isFilterEnabled || filteredInputModule.clickableObject != button.Name;
}

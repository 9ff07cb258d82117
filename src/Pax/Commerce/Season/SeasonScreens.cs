using Pax.Engine;

namespace Torvane.Pax.Commerce;

public sealed class SeasonScreens : ISeasonScreens
{
    [Inject] private readonly LoadingPopupController _loadingPopup = null!;
    [Inject] private readonly SpecialCaseMenuController _menu = null!;

    public async Task<bool> WaitFor(Func<Task<bool>> ask)
    {
        await _loadingPopup.ShowMenu().Ended;
        var answer = await ask();
        await _loadingPopup.Close().Ended;
        return answer;
    }

    public void CloseSeasonMenu() => _menu.TryHideMenu();
}

using System.Globalization;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>Poppy speaks, and points at a room, at buttons in a menu and at a row of its list.</summary>
internal static class ScriptEntries
{
    private const string Demo = """
        CHARACTER POPPY LEFT
        SAY INTRO_WELCOME
        SAY INTRO_NO_LAWYER
        DIALOG HIDE
        CAMERA CENTER RECEPTION 1 (4.5,0,3.5)
        POINT RECEPTION (4.5,0.5,3.5)
        PARTICLE PLAY Effects/Hearts RECEPTION (4.5,0.5,3.5)
        PARTICLE PLAY Effects/Coins LawyersButton
        WAIT 3
        CLICK LawyersButton
        CLICK LawyerStaffTab
        CLICK AssignedLawyerWidget_0
        """;

    /// <summary>Somebody does what she says, every so many seconds.</summary>
    public static Action<World> Play(string seconds) => UiEntries.PlayThen(game =>
    {
        LawyerEntries.Hire(game);
        var input = game.Resolve<FilteredInputModule>();
        var events = game.Resolve<ITxtEventService>();
        input.onTouchHandled = () => events.SendEvent(input.clickableObject ?? "");
        game.Resolve<TxtCommandEngine>().Launch(Demo, game.Resolve<ISelectService>().Unlock, "");
        _ = new ObedientPlayer(game.Resolve<World>(), double.Parse(seconds, CultureInfo.InvariantCulture));
    });
}

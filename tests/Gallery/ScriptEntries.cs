using System.Globalization;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>The entry `script SECONDS`: a sample guide in which Poppy speaks, and points at a room, at buttons and at a row of a list.</summary>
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

    /// <summary>Plays the sample guide. A simulated player clicks what it points at.</summary>
    /// <param name="seconds">Seconds between two clicks.</param>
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

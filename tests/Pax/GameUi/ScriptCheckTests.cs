using Pax.Engine;

namespace Pax.Tests.GameUi;

public sealed class ScriptCheckTests
{
    [Theory]
    [InlineData("SHOUT now", "SHOUT is no command")]
    [InlineData("DIALOG SOMETIMES", "DIALOG needs SHOW or HIDE in place of SOMETIMES")]
    [InlineData("click LawyersButton", "needs the event that ends it")]
    [InlineData("CLICK LawyersButton UI/OPEN/NoMenu", "never sends the event UI/OPEN/NoMenu")]
    [InlineData("WAIT_MULTI_EVENT LAWYER/HIRED ZONE_BUILT/MOON", "never sends the event ZONE_BUILT/MOON")]
    [InlineData("WAIT_EVENT SKILLS/USED/ESPRESSO", "never sends the event SKILLS/USED/ESPRESSO")]
    [InlineData("CLICK BuildButton LAWYER/HIRED\nWAIT_EVENT LAWYER/HIRED", "already waited for LAWYER/HIRED")]
    [InlineData("SAY NOBODY_WROTE_IT", "NOBODY_WROTE_IT")]
    [InlineData("SAY INTRO_WELCOME\nCLICK BuildButton LAWYER/HIRED", "DIALOG HIDE is missing")]
    [InlineData("SAY INTRO_WELCOME angry", "has no face angry")]
    [InlineData("BOX 1\nSAY INTRO_WELCOME\nBOX 0", "NO_WAIT is missing")]
    [InlineData("SAY INTRO_WELCOME\nDIALOG HIDE\nBOX 1", "BOX 0 is missing")]
    [InlineData("CAMERA LOCK", "CAMERA UNLOCK is missing")]
    [InlineData("CAMERA DANCE", "Invalid camera command DANCE")]
    [InlineData("POINT LawyersButton\nWAIT 1", "POINT HIDE is missing")]
    [InlineData("PARTICLE PLAY Effects/Frogs LawyersButton", "There is no effect Effects/Frogs")]
    [InlineData("WAIT soon", "WAIT needs a number in place of soon")]
    [InlineData("WAIT  2", "two spaces in a row")]
    [InlineData("CAMERA ZOOM 1 0.5 quickly", "CAMERA takes no quickly at that place")]
    [InlineData("CAMERA HOME _ 1 (1,two,3)", "CAMERA takes no (1,two,3) at that place")]
    [InlineData("CAMERA CENTER RECEPTION 1 (1,two,3)", "CAMERA needs 3 numbers, as (1,2,3), in place of (1,two,3)")]
    [InlineData("CHARACTER NONE LEFT loudly", "NONE has no face loudly")]
    [InlineData("CLOSE_MENUS now", "CLOSE_MENUS takes no now at that place")]
    [InlineData("IMAGE unicorn", "There is no picture unicorn")]
    public void The_content_check_reports_a_line_of_a_script_that_cannot_work(string script, string fault)
    {
        using var content = new TestFolder();
        content.Write("scripts/INTRO.txt", script);
        content.Write("texts/EN.json", """{ "DIALOG": { "INTRO_WELCOME": "Hello." } }""");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        var report = new ContentReport(world);
        report.RunAll();
        Assert.Contains(fault, Assert.Single(report.Faults, line => line.StartsWith("scripts/")));
    }
}

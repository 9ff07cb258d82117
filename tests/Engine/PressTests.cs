using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class PressTests
{
    /// <summary>
    /// Frame by frame: how often the screen has heard the button go down by its end, whether the window saw it (w), and whether it
    /// counts (!). A busy window sees it late, and one that was too quick never.
    /// </summary>
    [Theory]
    [InlineData("1- 1w! 1-")]
    [InlineData("1- 1-! 1- 1-")]
    [InlineData("1- 1-! 1- 1w 1-")]
    [InlineData("1- 1-! 1w 2- 2w! 2-")]
    [InlineData("0w! 0- 0w!")]
    public void Each_press_counts_once(string frames) => Assert.Equal(frames, Play(frames, isOurs: true));

    [Fact]
    public void Without_the_focus_none_is_made_up() => Assert.Equal("1- 1- 1- 2- 2w!", Play("1- 1- 1- 2- 2w!", isOurs: false));

    private static string Play(string frames, bool isOurs)
    {
        var presses = new PressCount();
        return string.Join(' ', frames.Split(' ').Select(frame =>
        {
            presses.BeginFrame();
            presses.Heard = frame[0] - '0';
            return frame[..2] + (presses.CountPress(frame[1] == 'w', isOurs) ? "!" : "");
        }));
    }
}

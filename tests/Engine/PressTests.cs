using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class PressTests
{
    /// <summary>
    /// Each word is a frame: the number of presses that the screen has counted by then, "w" if the window reports one, and "!" if one counts.
    /// The window reports a press late when it is busy, and never if the press is too short.
    /// </summary>
    [Theory]
    [InlineData("1- 1w! 1-")]
    [InlineData("1- 1-! 1- 1-")]
    [InlineData("1- 1-! 1- 1w 1-")]
    [InlineData("1- 1-! 1w 2- 2w! 2-")]
    [InlineData("0w! 0- 0w!")]
    public void Each_press_of_the_mouse_button_counts_once_even_if_the_window_reports_it_late_or_misses_it(string frames) =>
        Assert.Equal(frames, Play(frames, isMeantForGame: true));

    [Fact]
    public void Mouse_presses_that_the_window_misses_do_not_count_if_they_were_meant_for_another_window() =>
        Assert.Equal("1- 1- 1- 2- 2w!", Play("1- 1- 1- 2- 2w!", isMeantForGame: false));

    private static string Play(string frames, bool isMeantForGame)
    {
        var presses = new PressCount();
        return string.Join(' ', frames.Split(' ').Select(frame =>
        {
            presses.BeginFrame();
            presses.CountedBySystem = frame[0] - '0';
            return frame[..2] + (presses.TakePress(frame[1] == 'w', isMeantForGame) ? "!" : "");
        }));
    }
}

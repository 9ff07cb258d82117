using System.Numerics;
using Pax.Engine;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Pax.Tests.Game.Start;

public sealed class PlayTests
{
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void A_tap_on_a_room_opens_its_menu_and_moves_the_camera_so_that_the_room_stays_visible(int width, int height)
    {
        using var game = new PlayedGame(width: width, height: height).UntilPlaying();
        (string, string)[] rooms =
            [("CONSULTATION_01", "Consultation 1"), ("RECEPTION", "Reception"), ("FOOD_AREA", "Snack bar")];
        foreach (var (room, name) in rooms)
        {
            game.World.Input.Move(SeenAt(game, room));
            game.World.Step(0.02f);
            Assert.Equal(room, game.World.Pointer.UpdateTarget()?.GetAbove<CityZone>()?.Name);
            game.World.Step(0.02f);
            Assert.NotNull(game.World.Scenes.FindObject("Outline")!.Get<Model>()!.Mesh);
            game.Tap(SeenAt(game, room));
            Assert.Equal(name, game.World.Scenes.FindAll<Popup>().Last().Title.Text);

            game.World.Play(1);
            var place = SeenAt(game, room);
            Assert.InRange(place.Y / height, 0.4f, 0.75f);
            Assert.Empty(game.World.Pointer.ElementsAt(place));
        }
        Assert.Empty(game.Problems);
    }

    /// <summary>The camera moves when the menu opens, so another room comes to lie under the pointer.</summary>
    [Fact]
    public void The_outline_of_the_room_under_the_pointer_disappears_when_a_menu_opens()
    {
        using var game = new PlayedGame(width: 1280, height: 720).UntilPlaying();
        var outline = game.World.Scenes.FindObject("Outline")!.Get<Model>()!;
        game.World.Input.Move(SeenAt(game, "RECEPTION"));
        Assert.True(IsOutlinedAfterStep());
        game.Tap(SeenAt(game, "RECEPTION"));
        game.World.Play(1);
        Assert.False(IsOutlinedAfterStep());
        Assert.NotNull(game.World.Pointer.Target?.GetAbove<CityZone>());
        game.World.Input.Move(SeenAt(game, "RECEPTION"));
        Assert.True(IsOutlinedAfterStep());

        bool IsOutlinedAfterStep()
        {
            game.World.Step(0.02f);
            game.World.Pointer.UpdateTarget();
            game.World.Step(0.02f);
            return outline.Mesh is not null;
        }
    }

    /// <summary>There are two outlines: of the room whose menu is open, and of the room under the pointer.</summary>
    [Fact]
    public void The_outlines_of_a_room_become_as_low_as_its_building_site_when_a_build_starts()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var room = practice.Room<PaxZoneController>("CONSULTATION_02");
        practice.Do(() => room.View!.ShowLevel(0));
        practice.Do(() => practice.Get<IZoneMenus>().Open(room));
        practice.World.Play(1);
        practice.World.Input.Move(SeenAt(practice.Game, room.model.id));
        practice.World.Pointer.UpdateTarget();
        practice.World.Play(0.1);
        Assert.All(Heights(), height => Assert.InRange(height, 1, 2));
        Assert.Equal(2, Heights().Count);

        practice.Do(room.Build.LevelUp);
        practice.World.Play(0.1);
        Assert.All(Heights(), height => Assert.InRange(height, 0, 0.2f));
        Assert.Equal(2, Heights().Count);

        List<float> Heights() => practice.World.Scenes.FindAll<Outline>().ConvertAll(outline => outline.Object.Get<Model>()!.Mesh!.Max.Y);
    }

    /// <summary>The tap hits the room's back wall, above the ground of the room behind it.</summary>
    [Fact]
    public void A_room_opened_by_a_tap_on_its_wall_stays_visible_when_the_window_is_resized()
    {
        using var game = new PlayedGame(width: 1280, height: 720).UntilPlaying();
        var zone = game.World.Scenes.FindObject("CONSULTATION_01")!;
        game.Tap(game.World.MainCamera!.WorldToScreen(zone.ToWorld(new Vector3(2, 1, 0))).AsVector2());
        game.World.Play(1);
        Assert.Equal("Consultation 1", game.World.Scenes.FindAll<Popup>().Last().Title.Text);

        game.World.Screen.Width = 540;
        game.World.Screen.Height = 960;
        game.World.Play(1);
        var place = SeenAt(game, "CONSULTATION_01");
        Assert.InRange(place.X, 100, 440);
        Assert.Empty(game.World.Pointer.ElementsAt(place));
    }

    private static Vector2 SeenAt(PlayedGame game, string room)
    {
        var zone = game.World.Scenes.FindObject(room)!;
        var plot = zone.Get<CityZone>()!.Plot;
        return game.World.MainCamera!.WorldToScreen(zone.ToWorld(new Vector3(plot.Width / 2, 0, plot.Depth / 2))).AsVector2();
    }

    [Fact]
    public void Escape_closes_the_open_menu_or_else_asks_whether_to_quit_the_game()
    {
        using var game = new PlayedGame().UntilPlaying();
        game.Tap(SeenAt(game, "RECEPTION"));
        Assert.True(game.Sees("BaseRoomMenu"));

        game.Press(Key.Escape);
        Assert.False(game.Sees("BaseRoomMenu"));

        // While somebody speaks, Escape does nothing.
        var dialog = game.World.Scenes.Find("Game")!.Services!.Resolve<IDialogService>();
        dialog.Show(null);
        game.World.Play(1);
        game.Press(Key.Escape);
        Assert.False(game.Sees("BinaryChoicePopup"));
        dialog.Hide(null);
        game.World.Play(1);

        game.Press(Key.Escape);
        Assert.True(game.Sees("BinaryChoicePopup"));
        game.Press("BinaryChoiceReject");
        Assert.Equal((false, false), (game.Sees("BinaryChoicePopup"), game.World.App.IsQuitting));

        game.Press(Key.Escape);
        game.Press("BinaryChoiceConfirm");
        Assert.True(game.World.App.IsQuitting);
    }

    [Fact]
    public void A_pressed_button_plays_the_click_sound()
    {
        using var game = new PlayedGame().UntilPlaying();
        game.World.Play(2);
        game.Press("LawyersButton", thenSeconds: 0.04f);
        Assert.Contains(game.World.Sound.Playing, voice => voice.Clip.Name == "ui_button_click");
        Assert.Equal(1, game.World.Sound.Effects.Gain, 0.01f);
    }
}

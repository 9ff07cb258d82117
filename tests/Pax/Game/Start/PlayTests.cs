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
    public void A_tap_on_a_room_brings_it_into_sight_beside_what_it_is(int width, int height)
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

    /// <summary>The city moves away under it, and another house comes there.</summary>
    [Fact]
    public void The_rim_under_a_resting_hand_goes_when_a_menu_opens()
    {
        using var game = new PlayedGame(width: 1280, height: 720).UntilPlaying();
        var rim = game.World.Scenes.FindObject("Outline")!.Get<Model>()!;
        game.World.Input.Move(SeenAt(game, "RECEPTION"));
        Assert.True(Look());
        game.Tap(SeenAt(game, "RECEPTION"));
        game.World.Play(1);
        Assert.False(Look());
        Assert.NotNull(game.World.Pointer.Target?.GetAbove<CityZone>());
        game.World.Input.Move(SeenAt(game, "RECEPTION"));
        Assert.True(Look());

        bool Look()
        {
            game.World.Step(0.02f);
            game.World.Pointer.UpdateTarget();
            game.World.Step(0.02f);
            return rim.Mesh is not null;
        }
    }

    /// <summary>That of the open folder, and that under the hand.</summary>
    [Fact]
    public void The_rims_around_a_house_go_with_its_walls_when_the_builders_come()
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

        List<float> Heights() => practice.World.Scenes.FindAll<Outline>().ConvertAll(rim => rim.Object.Get<Model>()!.Mesh!.Max.Y);
    }

    /// <summary>A far wall stands up behind its room: what is seen there is that room.</summary>
    [Fact]
    public void A_room_stays_in_sight_when_the_window_changes_and_its_walls_can_be_tapped()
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
    public void Escape_closes_what_is_open_then_asks_before_it_ends_the_game()
    {
        using var game = new PlayedGame().UntilPlaying();
        game.Tap(SeenAt(game, "RECEPTION"));
        Assert.True(game.Sees("BaseRoomMenu"));

        game.Press(Key.Escape);
        Assert.False(game.Sees("BaseRoomMenu"));

        // Nobody is interrupted.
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
    public void Buttons_click_audibly()
    {
        using var game = new PlayedGame().UntilPlaying();
        game.World.Play(2);
        game.Press("LawyersButton", thenSeconds: 0.04f);
        Assert.Contains(game.World.Sound.Playing, voice => voice.Clip.Name == "ui_button_click");
        Assert.Equal(1, game.World.Sound.Effects.Gain, 0.01f);
    }
}

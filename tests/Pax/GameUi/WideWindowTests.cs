using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Cameras;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Pax.Tests.GameUi;

/// <summary>Tests of clicks on the city while a menu stands beside it, at the right of a wide window.</summary>
public sealed class WideWindowTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1280, 800)]
    [InlineData(1824, 1026)]
    public void A_second_click_opens_another_room_only_if_it_comes_late_or_at_another_place(int width, int height)
    {
        using var practice = Begin(width, height);
        var camera = practice.Get<IPaxCameraService>();
        var roomsOpenedByLateClicks = 0;
        foreach (var room in (string[])["RECEPTION", "CONSULTATION_01", "CONSULTATION_02", "SHOP", "MONEY_VAULT"])
        {
            foreach (var pause in (double[])[0.35, 0.5, 0.9])
            {
                practice.CloseMenus();
                camera.CenterOnPoint(CityCamera.FirstView, CityCamera.FirstZoom, 0);
                practice.World.Play(0.5);
                var place = SeenAt(practice, room);
                practice.Game.Tap(place, pause);
                practice.Game.Tap(place, thenSeconds: 1.5);
                if (pause < 0.6) Assert.Equal((room, pause), (OpenRoom(practice), pause));
                else if (OpenRoom(practice) != room) roomsOpenedByLateClicks++;
            }
        }
        Assert.NotEqual(0, roomsOpenedByLateClicks);

        practice.CloseMenus();
        practice.Game.Tap(SeenAt(practice, "RECEPTION"), thenSeconds: 0.55);
        var other = SeenAt(practice, "SHOP");
        Assert.False(practice.World.Pointer.IsCovered(other), $"{other} is covered");
        practice.Game.Tap(other, thenSeconds: 1);
        Assert.Equal("SHOP", OpenRoom(practice));
    }

    /// <summary>After the first click the camera moves, and another room is under the pointer.</summary>
    [Fact]
    public void A_quick_second_click_on_a_sign_over_an_office_does_not_open_another_room()
    {
        using var practice = Begin(1280, 720);
        practice.World.Play(5);
        var sign = practice.World.Scenes.FindAll<TroubleSign>().Single().Object.GetBelow<ButtonBase>()!.Object.Area!;
        var place = sign.ToScreen(sign.Rect.Center);
        practice.Game.Tap(place, thenSeconds: 0.6);
        practice.Game.Tap(place, thenSeconds: 1.5);
        Assert.Equal("CONSULTATION_01", OpenRoom(practice));
    }

    /// <summary>Each page also has paper of its own, which fades out with it.</summary>
    [Theory]
    [InlineData("PetsButton", "PetsShelterButton")]
    [InlineData("LawyersButton", "LawyerStaffTab")]
    public void A_menu_keeps_its_background_while_its_pages_change(string menuButton, string page)
    {
        using var practice = Begin(1280, 720);
        practice.Game.Press(menuButton, thenSeconds: 2);
        var area = practice.Get<PaxUISystem>().CurrentMenuInStack!.Popup!.Folder.Object.Area!;
        var place = area.ToScreen(new Vector2(area.Rect.Center.X, area.Rect.Max.Y - 120));
        practice.Game.Press(page, thenSeconds: 0);
        for (var frame = 0; frame < 50; frame++)
        {
            Assert.Contains(practice.World.Pointer.ElementsAt(place), IsPaper);
            practice.World.Step(0.02f);
        }

        static bool IsPaper(SceneObject thing) => thing.Get<Picture>() is { Image: "panel" } && !IsFaded(thing);
        static bool IsFaded(SceneObject? thing) => thing is not null && (thing.Get<Group>() is { Alpha: < 1 } || IsFaded(thing.Parent));
    }

    /// <summary>The lower menu is larger than the one that has opened above it.</summary>
    [Theory]
    [InlineData("InvestigationsMenu", "FinishWaitPopup")]
    [InlineData("LawyerDraftMenu", "LawyerInfoPopup")]
    [InlineData("ShopMenu", "VideoMultiplierMenu")]
    public void A_large_menu_that_has_faded_out_below_a_smaller_one_does_not_block_clicks_on_the_city(string lower, string upper)
    {
        using var practice = Begin(1280, 720);
        practice.Stars = 150;
        var lawyer = practice.HireFor();
        var research = practice.Get<InvestigationSystem>();
        practice.Do(() => research.StartInvestigation(research.Investigations.First(research.CanBeInvestigated)));
        var below = Open(lower);
        var above = Open(upper);
        var corner = below.Min + new Vector2(20);
        Assert.False(above.Contains(corner));
        Assert.False(practice.World.Pointer.IsCovered(corner));

        practice.Game.Press(Key.Escape);
        practice.World.Play(0.5);
        Assert.True(practice.World.Pointer.IsCovered(corner));

        Rect Open(string menu)
        {
            practice.Do(() =>
            {
                switch (menu)
                {
                    case "InvestigationsMenu": practice.Get<InvestigationsMenuController>().ShowMenu(); break;
                    case "LawyerDraftMenu": practice.Get<LawyerDraftMenuController>().ShowMenu(); break;
                    case "ShopMenu": practice.Get<PaxUISystem>().Open("ShopButton"); break;
                    case "LawyerInfoPopup": practice.Get<LawyerInfoPopupController>().ShowMenu(lawyer); break;
                    case "VideoMultiplierMenu": practice.Get<VideoMultiplierMenuController>().ShowMenu(); break;
                    default: practice.Get<FinishWaitPopupController>().Show(practice.Get<InvestigationFinishWaitPopupDataService>()); break;
                }
            });
            practice.World.Play(1.5);
            var top = practice.Get<PaxUISystem>().CurrentMenuInStack!;
            Assert.Equal(menu, top.Name);
            var corners = top.Popup!.Folder.Object.Area!.WorldCorners();
            return new Rect(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
        }
    }

    [Theory]
    [InlineData("ReputationButton", "MoneyTab", "TokenShopMenu")]
    [InlineData("MoneyTab", "ReputationButton", "ShopMenu")]
    public void A_covered_menu_comes_to_the_top_when_the_button_that_opened_it_is_clicked_again(string button, string other, string menu)
    {
        using var practice = Begin(1280, 720);
        foreach (var pressed in (string[])[button, other, button]) practice.Game.Press(pressed, thenSeconds: 2);
        Assert.Equal(menu, practice.Get<PaxUISystem>().CurrentMenuInStack?.Name);
    }

    /// <summary>The second click comes at each possible moment while the open menus close.</summary>
    [Fact]
    public void Two_quick_clicks_on_two_rooms_always_leave_the_menu_of_one_of_the_rooms_open()
    {
        using var practice = Begin(1280, 720);
        var screens = practice.Get<PaxUISystem>();
        for (var frames = 0; frames < 30; frames++)
        {
            practice.Do(screens.HideTopMostMenu);
            practice.World.Play(1);
            practice.Do(() => practice.Get<NewBuildingsMenuController>().ShowMenu());
            practice.World.Play(1);
            practice.Do(() => screens.Open("ShopButton"));
            practice.World.Play(1);
            practice.Game.Tap(SeenAt(practice, "CONSULTATION_01"), frames * 0.02);
            practice.Game.Tap(SeenAt(practice, "RECEPTION"), thenSeconds: 1.5);
            Assert.True(OpenRoom(practice) is "CONSULTATION_01" or "RECEPTION", $"No folder is open after a pause of {frames} frames");
        }
    }

    private static Practice Begin(int width, int height)
    {
        var practice = new Practice(new PlayedGame(width: width, height: height).UntilPlaying());
        practice.CloseMenus();
        return practice;
    }

    private static string? OpenRoom(Practice practice) => practice.Get<PaxUISystem>().CurrentMenuInStack switch
    {
        BaseRoomMenu folder => folder.Room?.model.id,
        BuildMenu site => site.Zone?.model.id,
        _ => null,
    };

    private static Vector2 SeenAt(Practice practice, string room)
    {
        var zone = practice.World.Scenes.FindObject(room)!;
        var plot = zone.Get<CityZone>()!.Plot;
        return practice.World.MainCamera!.WorldToScreen(zone.ToWorld(new Vector3(plot.Width / 2, 0, plot.Depth / 2))).AsVector2();
    }
}

using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Pax.Game.Audio;
using Torvane.UI;

namespace Pax.Tests.Game;

public sealed class SignTests : IDisposable
{
    private readonly Practice _practice = new();

    public SignTests() => _practice.CloseMenus();

    public void Dispose() => _practice.Dispose();

    [Fact]
    public void The_nearer_of_two_equally_important_signs_fades_out_while_they_overlap()
    {
        var roof = new Vector3(36, 2, 2);
        var far = Put(roof);
        var near = Put(roof - 0.2f * Vector3.UnitY);
        var aside = Put(roof + 6 * Vector3.UnitX);
        _practice.World.Play(1);
        Assert.Equal((1, 0, 1), (AlphaOf(far), AlphaOf(near), AlphaOf(aside)));

        _practice.Do(() => _practice.Get<ZoneSigns>().Troubles.Despawn(far));
        _practice.World.Play(1);
        Assert.Equal(1, AlphaOf(near));
    }

    [Fact]
    public void The_same_signs_stay_visible_without_flickering_while_many_signs_overlap()
    {
        var signs = Enumerable.Range(0, 60).Select(i => Put(new Vector3(10 + i % 20, 2, 2))).ToList();
        _practice.World.Play(1);
        var seen = signs.ConvertAll(AlphaOf);
        for (var look = 0; look < 20; look++)
        {
            _practice.World.Play(0.1);
            Assert.Equal(seen, signs.ConvertAll(AlphaOf));
        }
    }

    [Fact]
    public void A_price_stays_visible_when_a_persons_bubble_or_the_remaining_time_of_a_build_overlaps_it()
    {
        var prices = _practice.Get<ZoneSigns>().Pool<WorldSign>(
            "Signs/Sale", sign => WorldSign.Compose<WorldSign>(sign, 124, 48, ui => ui.Price("Buy", () => { }).Fill()), 1);
        var (price, wish, site) = _practice.Do(() => (prices.Spawn()!, _practice.Get<PeopleSigns>().Alerts.Spawn()!,
            (PaxZoneBuildJobView)_practice.Get<IZoneBuildJobViewsPool>().Spawn()));
        price.Object.Position = wish.Object.Position = site.Object.Position = new Vector3(36, 2, 2);
        _practice.Do(price.Show);
        _practice.Do(() => wish.Show(eAlertType.CLIENT_SHOP));
        _practice.Do(site.Show);
        _practice.World.Play(1);
        Assert.Equal((1, 0, 0), (AlphaOf(price), AlphaOf(wish), AlphaOf(site)));
    }

    /// <summary>The camera is near while a room's menu is open. There, a large button of another room would cover the room.</summary>
    [Fact]
    public void A_button_over_the_city_does_not_grow_when_the_camera_comes_near_but_a_sign_with_a_number_does()
    {
        var place = new Vector3(36, 2, 2);
        var button = Put(place);
        var number = _practice.Do(() => _practice.Get<ZoneSigns>().StorageBubbles.Spawn()!);
        number.Object.Position = place;
        _practice.Do(() => _practice.Get<IPaxCameraService>().CenterOnPoint(place, 0, 0.1f));
        _practice.World.Play(1);
        Assert.Equal(1, SizeOf(button), 0.01f);
        Assert.InRange(SizeOf(number), 1.5f, 3);

        static float SizeOf(WorldSign sign) => Vector2.Distance(
            sign.Object.Area!.ToScreen(default), sign.Object.Area.ToScreen(Vector2.UnitX)) / sign.Object.Get<Canvas>()!.PixelsPerUnit;
    }

    /// <summary>This includes signs that appear during the close-up.</summary>
    [Fact]
    public void All_signs_are_invisible_while_the_camera_shows_a_close_up()
    {
        var camera = _practice.Get<IPaxCameraService>();
        var person = _practice.World.Scenes.Find("City")!.AddChild("Star", new Vector3(36, 0, 2));
        var before = Put(new Vector3(36, 2, 2));
        _practice.Do(() => camera.CloseUp(person, 1));
        _practice.World.Play(2);
        Assert.Equal(0, AlphaOf(before));

        _practice.Do(() => _practice.Get<PeopleSigns>().ShowHeart(person, follows: true));
        var meanwhile = Put(new Vector3(40, 2, 2));
        var heart = _practice.World.Scenes.FindObject("Signs/Heart")!.Children.First(sign => sign.IsActive).Get<WorldSign>()!;
        for (var end = _practice.World.Clock.Time + 1; _practice.World.Clock.Time < end; _practice.World.Step(0.02f))
            Assert.Equal((0, 0), (AlphaOf(meanwhile), AlphaOf(heart)));
        _practice.Do(camera.Unlock);
        _practice.World.Play(2);
        Assert.Equal((1, 1), (AlphaOf(before), AlphaOf(meanwhile)));
    }

    [Theory]
    [InlineData("FOOD_AREA")]
    [InlineData("CONSULTATION_01")]
    public void The_upgrade_arrow_and_the_document_sign_of_a_room_do_not_overlap(string id)
    {
        var room = _practice.Room<BaseRoomController>(id);
        room.Improvements.Dispose(); // Without furniture left to buy, the room can be upgraded.
        _practice.HireFor("CONSULTATION_01");
        _practice.Build("DELIVERY_BOOTH_01");
        _practice.Room<BaseRoomController>("MONEY_VAULT").StatsController.GetStat(eBonusType.UPGRADE_CAPACITY).Set(this, 1e6f);
        _practice.Money.AddAmount(1e6);
        var documentSign = _practice.Do(() => _practice.Get<ZoneSigns>().StorageBubbles.Spawn()!);
        documentSign.Follow(room.View!.DocumentsPoint);
        _practice.Do(() => documentSign.Show(new Dictionary<string, StorageElementData> { ["TOOLS"] = new(2) }));
        _practice.Do(() => _practice.Get<IPaxCameraService>().CenterOnPoint(room.View.ZoomPoint.Position, 0.2f, 0.1f));
        _practice.World.Play(1);
        var arrow = _practice.World.Scenes.FindAll<WorldSign>().Single(sign => sign.Anchor == room.View.UpgradePoint);
        Assert.Equal((1, 1), (AlphaOf(arrow), AlphaOf(documentSign)));
    }

    /// <summary>The sign also shows the kind of office, since the reception and other offices may have free chairs.</summary>
    [Fact]
    public void The_sign_for_a_client_without_a_chair_leads_to_a_chair_to_buy_or_else_to_furniture_for_faster_cases()
    {
        _practice.Build("CONSULTATION_02");
        _practice.Furnish("CONSULTATION_01");
        TroubleSign? sign = null;
        _practice.Until(() => (sign = _practice.World.Scenes.FindAll<TroubleSign>().Find(Shows("chair", "meeting"))) is not null, minutes: 10);
        var cure = sign!.Object.GetBelow<ButtonBase>()!.onClick!;
        var office = _practice.Office("CONSULTATION_02");
        Assert.Equal(("Consultation 2", "ADD_SLOT"), FollowSign());

        _practice.Do(() => office.Improvements.CurrentTier!.LevelUpImprovement("CONSULTATION_02_T1_ADD_SLOT"));
        Assert.Equal(("Consultation 2", "BOOKSHELF"), FollowSign());
        Assert.Empty(_practice.Problems);

        static Predicate<TroubleSign> Shows(params string[] icons) =>
            sign => icons.All(icon => sign.Object.GetAllBelow<Picture>().Any(picture => picture.Image == icon));

        (string Title, string Piece) FollowSign()
        {
            _practice.Do(cure);
            _practice.World.Play(2);
            var folder = _practice.World.Scenes.FindAll<OfficeRoomMenu>().Single();
            return (folder.Popup!.Title.Text, folder.Object.GetBelow<ZoneImprovementsListWidget>()!.Element);
        }
    }

    [Fact]
    public void The_sign_of_a_room_stays_inside_the_window_as_long_as_a_part_of_the_room_is_visible()
    {
        var camera = _practice.World.MainCamera!;
        var anchor = _practice.Room<PaxZoneController>("RECEPTION").View!.PricePoint;
        var sign = Put(default);
        sign.Follow(anchor);
        Assert.Equal((1, false), Look(pixelsFromEdge: _practice.World.Screen.Width / 2f));
        Assert.Equal((1, true), Look(pixelsFromEdge: 5));
        Assert.Equal((0, false), Look(pixelsFromEdge: -2000));

        (float Alpha, bool HasMoved) Look(float pixelsFromEdge)
        {
            var home = camera.ToPixel(anchor.Position);
            var pixelsPerMetre = Vector2.Distance(home, camera.ToPixel(anchor.Position + camera.Object.Right));
            _practice.Do(() => camera.Object.Position += camera.Object.Right * (home.X - pixelsFromEdge) / pixelsPerMetre);
            _practice.World.Play(1);
            return (AlphaOf(sign), sign.Object.Position != anchor.Position);
        }
    }

    [Fact]
    public void The_sign_of_a_room_moves_down_when_the_interface_would_cover_it()
    {
        var camera = _practice.World.MainCamera!;
        var anchor = _practice.Room<PaxZoneController>("RECEPTION").View!.UpgradePoint;
        var sign = Put(default);
        sign.Follow(anchor);
        _practice.World.Play(1);
        var home = camera.ToPixel(anchor.Position);
        var screen = _practice.World.Screen;
        var counters = _practice.Do(() => _practice.Get<PaxUISystem>().Object.AddChild("Counters").Add<Area>());
        counters.AnchorMin = new Vector2(0, (home.Y + 10) / screen.Height);
        counters.AnchorMax = Vector2.One;
        counters.SizeDelta = default;
        _practice.Get<ZoneSigns>().Crowd.Covers.Add(new(() => counters));
        _practice.World.Play(1);
        Assert.Equal(1, AlphaOf(sign));
        Assert.True(sign.Object.Position.Y < anchor.Position.Y);
    }

    /// <summary>Both lie partly outside the area of their button or counter.</summary>
    [Fact]
    public void Signs_are_invisible_under_the_names_of_main_screen_buttons_and_under_the_coin_icon()
    {
        var screens = _practice.Get<PaxUISystem>();
        var dots = _practice.Get<ZoneSigns>().Pool<WorldSign>("Signs/Dot", dot => WorldSign.Compose<WorldSign>(dot, 3, 3, ui => ui.Icon("", 3)), 1);
        var name = screens.MainMenu.Object.FindBelow("QuestsButton")!.Parent!.GetAllBelow<HudButton>()[^1].Title.Object.Area!;
        var coin = screens.Header.Object.FindBelow("MoneyTab")!.FindBelow("Icon")!.Area!;
        Assert.Equal((0, 0, 1), (AlphaAt(name.ToScreen(name.Rect.Center)), AlphaAt(coin.ToScreen(coin.Rect.Min + Vector2.One)),
            AlphaAt(_practice.World.Screen.Size / 2)));

        float AlphaAt(Vector2 pixel)
        {
            var dot = _practice.Do(() => dots.Spawn()!);
            dot.Object.Position = _practice.Get<IPaxCameraService>().ViewportToWorldPoint(pixel / _practice.World.Screen.Size);
            _practice.Do(dot.Show);
            _practice.World.Play(1);
            return AlphaOf(dot);
        }
    }

    /// <summary>During a dialog the city is visible, so the sounds go on.</summary>
    [Fact]
    public void Boxes_and_documents_make_a_sound_now_and_then_but_not_behind_a_menu_that_hides_the_city()
    {
        _practice.BuildMuch();
        _practice.Do(() => _practice.Get<ISolveService>().FocusOnZone("SHELF_MEDICINE"));
        _practice.World.Play(1);
        _practice.Do(() => _practice.Get<IDialogService>().Show(null));
        var heard = HearFor(seconds: 120);
        Assert.InRange(heard[PaxSounds.PAPER], 1, 120 / 10);
        Assert.InRange(heard[PaxSounds.BOX_OPENED], 1, 120 / 8);
        _practice.Do(() => _practice.Get<IDialogService>().Hide(null));
        _practice.World.Play(1);
        _practice.Do(() => _practice.Get<LawyerGachaMenuController>().ShowMenu(_practice.Office().Lawyer!));
        _practice.World.Play(1);
        Assert.Empty(HearFor(seconds: 120));

        Dictionary<string, int> HearFor(double seconds)
        {
            var heard = new HashSet<Voice>();
            for (var end = _practice.World.Clock.Time + seconds; _practice.World.Clock.Time < end; _practice.World.Step(0.1f))
                heard.UnionWith(_practice.World.Sound.Playing.Where(voice => voice.Clip.Name is PaxSounds.PAPER or PaxSounds.BOX_OPENED));
            return heard.CountBy(voice => voice.Clip.Name).ToDictionary();
        }
    }

    [Fact]
    public void A_heart_over_a_person_follows_him_unless_it_is_shown_without_being_attached_to_him()
    {
        var client = _practice.Do(() => _practice.Get<ClientsSystem>().CreateClient()!);
        _practice.World.Play(1);
        var start = client.AlertAnchor!.Position;
        _practice.Do(() => client.ShowHeartFx());
        _practice.Do(() => client.ShowHeartFx(attachToPerson: false));
        _practice.World.Play(1);

        var hearts = _practice.World.Scenes.FindObject("Signs/Heart")!.Children.Where(sign => sign.IsActive).ToList();
        Assert.Equal([client.AlertAnchor.Position, start], hearts.Select(heart => heart.Position));
        Assert.NotEqual(start, client.AlertAnchor.Position);
    }

    /// <summary>The pool reuses bubbles, also those that disappeared early.</summary>
    [Fact]
    public void A_bubble_over_a_person_is_visible_for_the_full_time_even_if_it_disappeared_early_when_last_used()
    {
        var signs = _practice.Get<PeopleSigns>().Alerts;
        var bubble = _practice.Do(() => signs.Spawn()!);
        _practice.Do(() => bubble.Show(eAlertType.PET_FOOD));
        _practice.World.Play(2);
        _practice.Do(() => signs.Despawn(bubble));
        var others = new List<AlertBubbleView>();
        while (others.LastOrDefault() != bubble) others.Add(_practice.Do(() => signs.Spawn()!));
        _practice.Do(() => bubble.Show(eAlertType.PET_BATH));
        _practice.World.Play(3);
        Assert.True(IsVisible());
        _practice.World.Play(1);
        Assert.False(IsVisible());

        bool IsVisible() => bubble.Object.FindBelow("Icon") is { IsActive: true };
    }

    private TroubleSign Put(Vector3 place) => _practice.Do(() =>
    {
        var sign = _practice.Get<ZoneSigns>().Troubles.Spawn()!;
        sign.Object.Position = place;
        sign.Show();
        return sign;
    });

    private static float AlphaOf(WorldSign sign) => sign.Object.GetBelow<Group>()!.Alpha;
}

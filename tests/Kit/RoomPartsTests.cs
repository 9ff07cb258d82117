/*
 * Checks the save record of a case and the widgets and signs that describe rooms, against a game
 * that Practice runs. A test makes a widget or sign, hands it a room or the improvements of an
 * office, and then reads the labels, pictures and child widgets below it. Where the game changes
 * in between, the view is refreshed before it is read again. xUnit creates the class anew for each
 * test, so each has its own game, which Dispose ends.
 */
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.UI;

namespace Pax.Tests.Kit;

/// <summary>Widgets, signs and cases for rooms of a practice.</summary>
public sealed class RoomPartsTests : IDisposable
{
    private readonly Practice _practice = new();

    public void Dispose() => _practice.Dispose();

    [Fact]
    public void The_save_record_of_a_case_keeps_its_required_documents_after_the_original_list_is_cleared()
    {
        var data = _practice.Get<PaxGameStaticModel>();
        data.procedures.Add("WILL", new() { id = "WILL", elementIds = ["TOOLS"] });
        var row = new ProceduresService(data, _practice.Get<IPrestigeService>()).Find(row => row.elementIds.Contains("TOOLS"))!;
        var papers = new Dictionary<string, int> { ["TOOLS"] = 2 };
        var record = new ProcedureModel(row, papers).GeneratePersistentData();
        // The record must hold its own copy by now. If it shared this dictionary, the lookup of
        // TOOLS below would throw.
        papers.Clear();
        Assert.Equal(("WILL", 2), (record.staticModelId, record.requisites["TOOLS"]));
    }

    [Fact]
    public void The_description_of_a_room_shows_a_running_upgrade_and_offers_none_at_the_highest_level()
    {
        var vault = _practice.Room<BaseRoomController>("MONEY_VAULT");
        var description = new Layout(_practice.World.Scenes.FindObject("Interface")!.AddChild("About")).Part<RoomDescriptionWidget>();
        _practice.Do(() => vault.Build.LevelUp());
        description.SetData(vault);
        Assert.True(description.Object.GetBelow<ZoneUnderConstructionWidget>(includeInactive: true)!.IsUpgrade);
        // The upgrade begun above is finished first. Then the room goes to its template's highest
        // level, where neither the solve panel nor the extend button may be left.
        _practice.Do(vault.Build.FinishBuildingProcess);
        _practice.Build("MONEY_VAULT", vault.model.template.maxLevel);
        description.Refresh();
        Assert.Null(description.Object.GetBelow<SolvePanelWidget>());
        Assert.Null(description.Object.GetBelow<ExtendButtonWidget>());
        Assert.Empty(_practice.Problems);
    }

    [Fact]
    public void A_row_of_the_room_list_names_the_room_that_must_be_built_first_and_leads_to_where_it_can_be_built()
    {
        _practice.CloseMenus();
        _practice.Furnish("RECEPTION");
        var row = new Layout(_practice.World.Scenes.FindObject("Interface")!.AddChild("List")).Part<RoomInfoWidget>();
        row.SetData(_practice.Room<BaseRoomController>("RECEPTION"));
        Assert.Equal("First: Courier counter 1, level 1", row.Object.FindBelow("Requirement")!.Get<Label>()!.Text);
        _practice.Do(row.Object.FindBelow("SolveButton")!.Get<ButtonBase>()!.onClick!);
        _practice.World.Play(1);
        Assert.Contains(_practice.World.Scenes.FindObject("BuildMenu")!.GetAllBelow<Label>(), label => label.Text == "Courier counter 1");
    }

    [Fact]
    public void The_certificate_of_an_office_has_a_filled_star_for_each_furniture_prize_that_is_reached()
    {
        var office = _practice.Office();
        var certificate = _practice.Get<ZoneSigns>().Pool<CertificateView>("Signs/Certificate", CertificateView.Build, 1).Spawn()!;
        certificate.Refresh(office.Improvements);
        Assert.Equal("star-empty star-empty star-empty", Stars());
        // Equality counts as reached: with the first prize set to the present progress, one star
        // fills and the other two stay empty.
        office.Improvements.CurrentTier!.staticModel.progressPrizes[0] = office.Improvements.Progress;
        certificate.Refresh(office.Improvements);
        Assert.Equal("star star-empty star-empty", Stars());

        // Both image names begin with "star", so the filter keeps filled and empty stars and drops
        // other pictures.
        string Stars() => string.Join(" ", certificate.Object.GetAllBelow<Picture>(includeInactive: true)
            .Select(picture => picture.Image).Where(image => image.StartsWith("star")));
    }
}

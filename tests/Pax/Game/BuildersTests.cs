using Pax.Engine;
using R3;
using Torvane.Core;

namespace Pax.Tests.Game;

public sealed class BuildersTests : IDisposable
{
    private readonly TestZones _city = new();
    private readonly UserModel _player = new() { resources = new() { ["builder"] = new ReactiveProperty<int>(1) } };
    private readonly SceneObject _scene;
    private readonly BuildersService _builders;
    private readonly TestZones.ZoneView _lodging;
    private int _changes;

    public BuildersTests()
    {
        _city.World.Scenes.Add("Test", _ => { });
        _scene = _city.World.Scenes.Load("Test")!;
        _lodging = _city.AddView("LODGING", level: 1);
        _city.AddView("MONEY_VAULT", level: 1);
        _city.LoadScene();
        _builders = new BuildersService(new UserController(_player), _scene, _city.World);
        _city.Services.Fill(_builders);
        _builders.TeamsChanged += () => _changes++;
    }

    public void Dispose() => _city.Dispose();

    /// <summary>For each team, the id of the zone on which it works, or null.</summary>
    private IEnumerable<string?> Sites => _builders.Builders.Select(team => team.WorkingZone?.model.id);

    [Fact]
    public void The_only_team_of_builders_works_on_one_of_two_building_sites_until_it_is_released()
    {
        _city["MONEY_VAULT"].Build.LevelUp();
        _city["LODGING"].Build.LevelUp();
        _builders.StartService();
        Assert.Equal(["LODGING"], Sites);
        Assert.False(_builders.PutToWork(_builders.AnyIdle, _city["MONEY_VAULT"]));

        Assert.False(_builders.ReleaseFromZone(_city["MONEY_VAULT"]));
        Assert.True(_builders.ReleaseFromZone(_city["LODGING"]));
        Assert.True(_builders.PutToWork(_builders.AnyIdle, _city["MONEY_VAULT"]));
        Assert.Equal(["MONEY_VAULT"], Sites);
        Assert.Equal(4, _changes);
    }

    [Fact]
    public void Teams_of_builders_appear_as_soon_as_they_are_bought_and_there_are_four_at_most()
    {
        _builders.StartService();
        _player.resources["builder"].Value = 3;
        Assert.Equal(3, _builders.Builders.Count);
        _player.resources["builder"].Value = 6;
        _player.resources["builder"].Value = 1;
        Assert.Equal(4, _builders.Builders.Count);
        Assert.True(_builders.HasMaxBuilders);
        Assert.Equal(["RED", "BLUE", "GREEN", "BROWN"], _scene.Children.Select(team => team.Name["BuildersTeam".Length..]));
    }

    /// <summary>A counter that comes with furniture is built without a team, though it comes before the office in the list of zones.</summary>
    [Fact]
    public void A_team_of_builders_returns_after_a_restart_to_the_office_on_which_it_worked_before()
    {
        using var folder = new TestFolder();
        using var practice = new Practice(folder.FullName);
        practice.Do(() =>
        {
            practice.Room<PaxZoneController>("RECEPTION_BOOTH_02").Build.LevelUp();
            practice.Money.AddAmount(1000);
            Assert.True(practice.Get<UIZonesAdapter>().LevelUpZone(practice.Office()));
        });
        using var later = practice.Restart(folder.FullName);
        var team = Assert.Single(later.Get<IBuildersService>().Builders);
        Assert.Same(later.Office(), team.WorkingZone);
        Assert.True(later.Room<PaxZoneController>("RECEPTION_BOOTH_02").Build.IsBuilding);
    }

    /// <summary>A team has two builders. This room has a place for only one.</summary>
    [Fact]
    public void Builders_are_visible_at_the_places_for_them_while_they_work()
    {
        var place = _scene.AddChild("Place", new(3, 0, 4)).Add(new BuilderPlace { animationName = "hammer" });
        _lodging.Places = [place];
        _builders.StartService();
        _builders.PutToWork(_builders.AnyIdle, _city["LODGING"]);
        var worker = Assert.Single(_scene.GetAllBelow<Figure>());
        Assert.Equal(place.Position, worker.Object.Position);
        Assert.Equal("hammer", worker.Animation);

        _builders.ReleaseFromZone(_city["LODGING"]);
        Assert.Empty(_scene.GetAllBelow<Figure>());
    }

    private sealed class BuilderPlace : BaseSlotView
    {
        public override int Type => (int)eSlotType.Builder;
    }
}

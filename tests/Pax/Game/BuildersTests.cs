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

    private IEnumerable<string?> Sites => _builders.Builders.Select(team => team.WorkingZone?.model.id);

    [Fact]
    public void Teams_that_are_there_at_the_start_go_to_what_is_being_built_in_the_order_of_the_zones()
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
    public void A_team_that_is_bought_comes_at_once_and_there_are_four_at_most()
    {
        _builders.StartService();
        _player.resources["builder"].Value = 3;
        Assert.Equal(3, _builders.Builders.Count);
        _player.resources["builder"].Value = 6;
        _player.resources["builder"].Value = 1;
        Assert.Equal((4, true), (_builders.Builders.Count, _builders.HasMaxBuilders));
        Assert.Equal(["RED", "BLUE", "GREEN", "BROWN"], _scene.Children.Select(team => team.Name["BuildersTeam".Length..]));
    }

    /// <summary>Counters come before most rooms, and nobody sent a team for them.</summary>
    [Fact]
    public void After_a_restart_the_only_team_is_where_it_was_not_at_a_counter_that_comes_with_furniture()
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

    /// <summary>A room with one place for them shows one of the two.</summary>
    [Fact]
    public void Builders_are_seen_where_they_work_and_nowhere_else()
    {
        var place = _scene.AddChild("Place", new(3, 0, 4)).Add(new BuilderPlace { animationName = "hammer" });
        _lodging.Places = [place];
        _builders.StartService();
        _builders.PutToWork(_builders.AnyIdle, _city["LODGING"]);
        var worker = Assert.Single(_scene.GetAllBelow<Figure>());
        Assert.Equal((place.Position, "hammer"), (worker.Object.Position, worker.Animation));

        _builders.ReleaseFromZone(_city["LODGING"]);
        Assert.Empty(_scene.GetAllBelow<Figure>());
    }

    private sealed class BuilderPlace : BaseSlotView
    {
        public override int Type => (int)eSlotType.Builder;
    }
}

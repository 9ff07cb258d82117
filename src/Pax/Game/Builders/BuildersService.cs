using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Game;

public enum ePaxBuilderType { RED, BLUE, GREEN, BROWN }

/// <summary>The teams that build rooms, one room each at a time. There are as many as the player's account holds.</summary>
public interface IBuildersService
{
    /// <summary>Whenever a team comes, goes to work or goes to rest.</summary>
    event Action? TeamsChanged;

    int MaxBuilders { get; }
    IReadOnlyList<BuilderController> Builders { get; }
    BuilderController? AnyIdle { get; }
    bool ThereIsAnyIdle { get; }

    /// <summary>How many are at work.</summary>
    int BusyBuilders { get; }
    bool HasMaxBuilders { get; }

    /// <summary>When play begins: whatever is being built gets a team, as long as there are any.</summary>
    void StartService();

    /// <summary>False if the team is busy, or none is needed: the game builds some things by itself, as a chair or a basket.</summary>
    bool PutToWork(BuilderController? builder, ZoneController zone);
    bool ReleaseFromZone(ZoneController zone);
    bool AreEnoughBuildersIdle(int count);

    /// <summary>Whether the zone's next level can begin as soon as it is paid.</summary>
    bool HasTeamFor(PaxZoneController zone) => ThereIsAnyIdle || zone.BuildDurationUnscaled <= 0;
}

public sealed class BuildersService(UserController user, SceneObject scene, World world) : IBuildersService
{
    private readonly List<BuilderController> _builders = [];
    private IDisposable? _subscription;

    [Inject] private readonly IZonesSystem _zones = null!;

    public event Action? TeamsChanged;

    public int MaxBuilders => Enum.GetValues<ePaxBuilderType>().Length;
    public IReadOnlyList<BuilderController> Builders => _builders;
    public BuilderController? AnyIdle => _builders.Find(static builder => !builder.IsBusy);
    public bool ThereIsAnyIdle => AnyIdle is not null;
    public int BusyBuilders => _builders.Count(builder => builder.IsBusy);
    public bool HasMaxBuilders => _builders.Count >= MaxBuilders;

    public void StartService()
    {
        _subscription = user.SubscribeLocal("builder", OnBuildersAmountChange);
        foreach (var zone in _zones.Find(zone => zone.Build.IsBuilding)) PutToWork(AnyIdle, zone);
    }

    /// <summary>A team that came once stays.</summary>
    private void OnBuildersAmountChange(int amount)
    {
        while (_builders.Count < amount && !HasMaxBuilders)
        {
            _builders.Add(new BuilderController(BuilderView.Make(scene, (ePaxBuilderType)_builders.Count)));
            TellChange();
        }
    }

    public bool PutToWork(BuilderController? builder, ZoneController zone)
    {
        if (zone is PaxZoneController { IsForPlayer: false } || builder?.GoWork(zone) != true) return false;
        TellChange();
        return true;
    }

    public bool ReleaseFromZone(ZoneController zone)
    {
        if (_builders.Find(builder => builder.WorkingZone?.model.id == zone.model.id) is not { } builder) return false;
        builder.Rest();
        TellChange();
        return true;
    }

    public bool AreEnoughBuildersIdle(int count) => _builders.Count - BusyBuilders >= count;

    public void Dispose()
    {
        if (_subscription is not null) user.UnSubscribeLocal(_subscription);
        _subscription = null;
        foreach (var builder in _builders) builder.Dispose();
        _builders.Clear();
    }

    private void TellChange() => world.Log.Tell(TeamsChanged, static listener => listener(), "A change of builders");
}

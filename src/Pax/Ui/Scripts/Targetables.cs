using Pax.Engine;

namespace Torvane.UI;

/// <summary>Something that scripts know by a name of its own.</summary>
public sealed class Targetable : Component, IInjected
{
    private bool _injected;

    [Inject] private readonly ITargetableService _targetableService = null!;

    public string KeyId { get; set; } = "";
    public bool AutoRegister { get; set; } = true;

    public void OnInjected()
    {
        if (!_injected && AutoRegister) Register();
        _injected = true;
    }

    public void SetKey(string keyId)
    {
        KeyId = keyId;
        Register();
    }

    private void Register()
    {
        if (KeyId != "") _targetableService.Register(KeyId, this);
    }
}

public interface ITargetableService
{
    /// <summary>The first holder of a name keeps it as long as it exists.</summary>
    void Register(string keyId, Targetable targetable);

    /// <summary>What carries the name: as its key, or as the name of an active object, or as a path to one.</summary>
    SceneObject? Find(string name);
}

public sealed class TargetableService(World world) : ITargetableService
{
    private readonly Dictionary<string, Targetable> _targetables = [];

    public void Register(string keyId, Targetable targetable)
    {
        if (_targetables.GetValueOrDefault(keyId) is { IsDestroyed: false } holder && holder != targetable)
            world.Log.Error(
                $"{targetable.Name} is trying to register the id {keyId}, but it's already registered to {holder.Name}");
        else _targetables[keyId] = targetable;
    }

    public SceneObject? Find(string name) =>
        _targetables.GetValueOrDefault(name) is { IsDestroyed: false } known ? known.Object : world.Scenes.FindObject(name);
}

/// <summary>A line about an element of the interface or the city.</summary>
public abstract class TxtCommandTargetable : TxtCommandBase
{
    [Inject] private readonly ITargetableService _targetableService = null!;
    [Inject] protected readonly World _world = null!;

    protected SceneObject? Target { get; private set; }

    /// <summary>A name that nobody carries leaves the target as it was.</summary>
    protected void ParseTarget(string name)
    {
        if (_targetableService.Find(name) is { } found) Target = found;
        else _world.Log.Warning($"Command targetable: target not found {name}");
    }

    protected SceneObject? Look(string name) => Target = _targetableService.Find(name);
}

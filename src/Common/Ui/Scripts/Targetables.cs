using Pax.Engine;

namespace Torvane.UI;

/// <summary>Gives its object a name for scripts (<see cref="KeyId"/>), in addition to the object's own name.</summary>
public sealed class Targetable : Component, IInjected
{
    private bool _injected;

    [Inject] private readonly ITargetableService _targetableService = null!;

    public string KeyId { get; set; } = "";

    /// <summary>Whether the name is registered when the object is created. Otherwise <see cref="SetKey"/> registers it.</summary>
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
    /// <summary>Registers a name. If another existing object has the same name, that is logged, and nothing changes.</summary>
    void Register(string keyId, Targetable targetable);

    /// <summary>Returns the object with this registered name; otherwise the active object with this name or path, or null.</summary>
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

/// <summary>Base class of script commands that act on an object, such as a button or a room.</summary>
public abstract class TxtCommandTargetable : TxtCommandBase
{
    [Inject] private readonly ITargetableService _targetableService = null!;
    [Inject] protected readonly World _world = null!;

    protected SceneObject? Target { get; private set; }

    /// <summary>Sets <see cref="Target"/> to the object with this name. If there is none, that is logged, and the target stays as it was.</summary>
    protected void ParseTarget(string name)
    {
        if (_targetableService.Find(name) is { } found) Target = found;
        else _world.Log.Warning($"Command targetable: target not found {name}");
    }

    protected void UpdateTarget(string name) => Target = _targetableService.Find(name);
}

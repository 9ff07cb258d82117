using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Autofac;
using Autofac.Core;
using Autofac.Core.Resolving.Pipeline;

namespace Pax.Engine;

/// <summary>
/// A reference that is filled after construction. It closes a circle (a menu and its controller know each other), reaches what was
/// not made by the container, such as components, or is one more than the ten services that a constructor takes. One that stays
/// empty is an error unless it is optional.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class InjectAttribute : Attribute
{
    public object? Key { get; init; }
    public bool Optional { get; init; }
}

/// <summary>Told each time its [Inject] members were filled.</summary>
public interface IInjected { void OnInjected(); }

/// <summary>A service that is initialised once, after everything made together with it is filled.</summary>
public interface IInitializable { void Initialize(); }

/// <summary>A service that lives each frame, in the order of registration.</summary>
public interface ITickable { void Tick(); }

/// <summary>The container of a scene. Whatever is resolved through it comes filled and initialised.</summary>
public sealed class Services : IDisposable
{
    private static readonly Dictionary<Type, List<Member>> s_members = [];
    private readonly ILifetimeScope _scope;
    private readonly World _world;
    private readonly Services? _above;

    /// <summary>
    /// What waits to be filled, and the scope that it belongs to. The root keeps it for all scopes, since a scene may be the
    /// first to ask for a service of the root.
    /// </summary>
    private readonly Queue<(object Target, ILifetimeScope Scope, bool IsService)> _toFill = new();

    /// <summary>
    /// What is the same for everybody in a scope. Who comes into the city is filled anew each time, and the container leaves
    /// half a kilobyte of garbage for each member.
    /// </summary>
    private readonly Dictionary<(ILifetimeScope, Service), object> _shared = [];
    private readonly ITickable[] _tickables;
    private bool _isFilling;
    private bool _isDisposed;

    private sealed record Member(Service Wanted, bool IsOptional, Action<object, object> Set, string Name);

    private Services(
        World world, Services? above, Func<Action<ContainerBuilder>, ILifetimeScope> build, Action<ContainerBuilder> configure)
    {
        _world = world;
        _above = above;
        _scope = build(builder =>
        {
            builder.RegisterInstance(this).ExternallyOwned();
            builder.ComponentRegistryBuilder.Registered += (_, registered) =>
                registered.ComponentRegistration.PipelineBuilding += (_, pipeline) =>
                    pipeline.Use("Fill", PipelinePhase.Activation, MiddlewareInsertionMode.StartOfPhase, Note);
            configure(builder);
        });
        _scope.ResolveOperationBeginning += (_, beginning) =>
            beginning.ResolveOperation.CurrentOperationEnding += (_, _) => Root.Settle();
        foreach (var start in Own<MadeAtStart>()) _scope.Resolve(start.Service);
        _tickables = [.. Own<ITickable>()];
        world.Join(this);
    }

    /// <summary>The root container of a world.</summary>
    public static Services Build(World world, Action<ContainerBuilder> configure) => new(world, above: null, make =>
    {
        var builder = new ContainerBuilder();
        builder.RegisterInstance(world).ExternallyOwned();
        make(builder);
        return builder.Build();
    }, configure);

    /// <summary>A scope of its own for a scene: it sees all of this one, and ends before it.</summary>
    public Services Child(Action<ContainerBuilder> configure) =>
        new(_world, above: this, make => _scope.BeginLifetimeScope(make), configure);

    public T Resolve<T>() where T : notnull => _scope.Resolve<T>();
    public T? ResolveOptional<T>() where T : class => _scope.ResolveOptional<T>();

    /// <summary>Fills an object that was made elsewhere. Its owner disposes it.</summary>
    public void Fill(object target)
    {
        Root._toFill.Enqueue((target, _scope, false));
        Root.Settle();
    }

    /// <summary>Fills all components on an object and below it, inactive ones too.</summary>
    public void FillAll(SceneObject thing)
    {
        foreach (var component in thing.GetAllBelow<Component>(inactive: true)) Root._toFill.Enqueue((component, _scope, false));
        Root.Settle();
    }

    /// <summary>Before the components. One of them may end the scene, and all the others with it.</summary>
    internal void Tick()
    {
        foreach (var tickable in _tickables)
        {
            if (_isDisposed) return;
            try { tickable.Tick(); }
            catch (Exception exception) { _world.Log.ErrorOnce(exception, tickable.GetType().Name); }
        }
    }

    public void Dispose()
    {
        _isDisposed = true;
        Root._shared.Clear();
        _world.Leave(this);
        _scope.Dispose();
    }

    private Services Root => _above?.Root ?? this;

    /// <summary>What this scope adds to those above it, which see to their own.</summary>
    private IEnumerable<T> Own<T>() where T : class
    {
        var above = _above?._scope.Resolve<IEnumerable<T>>() ?? [];
        return _scope.Resolve<IEnumerable<T>>().Where(one => !above.Any(other => ReferenceEquals(one, other)));
    }

    private void Note(ResolveRequestContext context, Action<ResolveRequestContext> next)
    {
        next(context);
        if (context.NewInstanceActivated && context.Instance is { } made and not Services)
            Root._toFill.Enqueue((made, context.ActivationScope, true));
    }

    /// <summary>
    /// Fills whatever is new, then tells it. While members are filled, more may be made: it joins the queue instead of going
    /// deeper, so that long circles of services need no deep stack. What a hook makes is whole before the hook gets it.
    /// </summary>
    private void Settle()
    {
        if (_isFilling || _toFill.Count == 0) return;
        List<(object Target, bool IsService)>? waiting = null;
        _isFilling = true;
        try
        {
            while (_toFill.TryDequeue(out var next))
            {
                FillMembers(next.Target, next.Scope);
                if (next.Target is IInjected or IInitializable) (waiting ??= []).Add((next.Target, next.IsService));
            }
        }
        finally { _isFilling = false; }
        if (waiting is null) return;
        foreach (var (target, _) in waiting) (target as IInjected)?.OnInjected();
        foreach (var (target, isService) in waiting)
            if (isService) (target as IInitializable)?.Initialize();
    }

    private void FillMembers(object target, ILifetimeScope scope)
    {
        foreach (var member in MembersOf(target.GetType()))
        {
            if (_shared.TryGetValue((scope, member.Wanted), out var value) || TryResolve(scope, member.Wanted, out value))
                member.Set(target, value);
            else if (!member.IsOptional)
                throw new DependencyResolutionException(
                    $"{target.GetType().Name}.{member.Name} needs a {member.Wanted.Description}, and none is registered");
        }
    }

    private bool TryResolve(ILifetimeScope scope, Service wanted, [NotNullWhen(true)] out object? value)
    {
        if (!scope.TryResolveService(wanted, out value)) return false;
        if (scope.ComponentRegistry.TryGetServiceRegistration(wanted, out var found)
            && found.Registration.Sharing == InstanceSharing.Shared) _shared[(scope, wanted)] = value;
        return true;
    }

    /// <summary>Looked up once a type; private members of base classes count.</summary>
    private static List<Member> MembersOf(Type type)
    {
        lock (s_members)
        {
            if (s_members.TryGetValue(type, out var known)) return known;
            const BindingFlags own =
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            var members = new List<Member>();
            for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
            {
                foreach (var field in at.GetFields(own))
                    if (field.GetCustomAttribute<InjectAttribute>() is { } inject)
                        members.Add(MemberOf(field.FieldType, inject, field.SetValue, field.Name));
                foreach (var property in at.GetProperties(own))
                    if (property.GetCustomAttribute<InjectAttribute>() is { } inject)
                        members.Add(MemberOf(property.PropertyType, inject, property.SetValue, property.Name));
            }
            return s_members[type] = members;
        }

        static Member MemberOf(Type type, InjectAttribute inject, Action<object, object> set, string name) =>
            new(inject.Key is { } key ? new KeyedService(key, type) : new TypedService(type), inject.Optional, set, name);
    }
}

internal sealed record MadeAtStart(Type Service);

public static class ServicesRegistration
{
    /// <summary>Made as soon as the container stands, in the order of these calls: for what subscribes itself.</summary>
    public static void MakeAtStart<T>(this ContainerBuilder builder) =>
        builder.RegisterInstance(new MadeAtStart(typeof(T))).ExternallyOwned();
}

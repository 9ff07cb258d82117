using Pax.Engine;

namespace Torvane.UI;

/// <summary>As many of one part as there are things to show. Those that aren't needed wait, switched off.</summary>
/// <param name="around">What they stand in.</param>
/// <param name="make">Makes the next one, with its place in the row.</param>
public sealed class Repeated<TPart>(Component around, Func<Layout, int, TPart> make) where TPart : Component
{
    private readonly List<TPart> _parts = [];

    public int Count { get; private set; }
    public TPart this[int place] => _parts[place];

    /// <summary>Shows so many parts that are all alike.</summary>
    public void Show(int count) => Show(new int[count], static (_, _) => { });

    public void Show<TThing>(IReadOnlyList<TThing> things, Action<TPart, TThing> write)
    {
        Count = things.Count;
        for (var i = 0; i < Count; i++)
        {
            if (i == _parts.Count) _parts.Add(make(new Layout(around.Object), i));
            write(_parts[i], things[i]);
            _parts[i].Object.ActiveSelf = true;
        }
        for (var i = Count; i < _parts.Count; i++) _parts[i].Object.ActiveSelf = false;
    }
}

using Pax.Engine;
namespace Torvane.UI;
public sealed class Layout(Component owner) { public Component Owner => owner; }

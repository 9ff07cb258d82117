namespace Torvane.Pax.Game;

public sealed class CaseStaticModel
{
    public string Id = "";
    public string Controller = "";
}

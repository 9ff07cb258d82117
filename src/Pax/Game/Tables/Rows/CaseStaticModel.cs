namespace Torvane.Pax.Cases;

public sealed class CaseStaticModel
{
    public string Id = "";
    public string Controller = "";
}

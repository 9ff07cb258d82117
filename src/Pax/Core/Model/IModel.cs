namespace Torvane.Core;

/// <summary>Anything of the data model that is known by an id.</summary>
public interface IModel
{
    string Id { get; set; }
}

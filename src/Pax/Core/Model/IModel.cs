namespace Torvane.Core;

/// <summary>Anything of the data model that is known by an id. Nobody in this game asks for just anything.</summary>
public interface IModel
{
    string Id { get; set; }
}

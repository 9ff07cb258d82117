namespace Torvane.Core;

/// <summary>An object of the data model that has an id, such as the player or a sale.</summary>
public interface IModel
{
    string Id { get; set; }
}

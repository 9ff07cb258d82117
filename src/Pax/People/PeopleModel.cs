namespace Torvane.People;

/// <summary>The data of one person: the id, and the row of the table that describes such people.</summary>
public class PeopleModel(int id, PeopleStaticModel? template)
{
    /// <summary>Id of the person, unique in the running scene. Ids aren't saved.</summary>
    public readonly int id = id;
    public readonly PeopleStaticModel? template = template;
}

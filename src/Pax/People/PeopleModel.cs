namespace Torvane.People;

public class PeopleModel(int id, PeopleStaticModel? template)
{
    /// <summary>No two people of a running scene share it.</summary>
    public readonly int id = id;
    public readonly PeopleStaticModel? template = template;
}

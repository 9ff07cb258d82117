using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>
/// Somebody who would like an animal, and what it should love. Known by this object: the number lasts only until the game ends.
/// </summary>
public sealed class FamilyModel(int id)
{
    public int Id => id;
    public int NameId { get; init; }
    public List<string> DesiredTags { get; init; } = [];
    public List<string> UndesiredTags { get; init; } = [];
    public required PortraitModel Portrait { get; init; }
    public eGender Gender => Portrait.Gender;
    public string GetName(Texts texts) => texts.Get($"EM_{Gender}_NAME_{NameId:00}", "EMPLOYEES");

    public static FamilyModel From(AdoptionFamilySaveModel record, int id) => new(id)
    {
        NameId = record.nameId, DesiredTags = [.. record.desiredTags], UndesiredTags = [.. record.undesiredTags],
        Portrait = new PortraitModel(record.portrait),
    };

    public AdoptionFamilySaveModel GenerateSaveModel() => new()
    {
        nameId = NameId, desiredTags = [.. DesiredTags], undesiredTags = [.. UndesiredTags],
        portrait = Portrait.GeneratePersistentModel(),
    };
}

public sealed class AdoptionFamilySaveModel
{
    public int nameId;
    public List<string> desiredTags = [];
    public List<string> undesiredTags = [];

    /// <summary>Shown nowhere; older saves know it.</summary>
    public string sentenceId = "ASDF";
    public PortraitSaveModel portrait = new();
}

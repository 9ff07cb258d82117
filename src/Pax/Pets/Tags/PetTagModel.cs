namespace Torvane.Pax.Pets;

/// <summary>What an animal loves, as it is saved with it.</summary>
public sealed class PetTagSaveModel
{
    public string id = "";
    public bool isDiscovered;
    public bool isRevealed;
    public bool isActive;
    public bool isRare;
}

/// <summary>
/// Something that an animal loves. First nobody knows of it, then that there is something, then what it is; once it is active it
/// counts for a family.
/// </summary>
public sealed class PetTagModel(string id)
{
    public PetTagModel(PetTagSaveModel record) : this(record.id)
    {
        IsDiscovered = record.isDiscovered;
        IsRevealed = record.isRevealed;
        IsActive = record.isActive;
        IsRare = record.isRare;
    }

    public string Id => id;
    public bool IsDiscovered { get; private set; }
    public bool IsRevealed { get; private set; }
    public bool IsActive { get; private set; }
    public bool IsRare { get; private set; }

    public void Discover() => IsDiscovered = true;

    public void Reveal(bool rare)
    {
        IsDiscovered = true;
        IsRevealed = true;
        IsRare = rare;
    }

    public void Activate() => IsDiscovered = IsRevealed = IsActive = true;

    public PetTagSaveModel GenerateSaveModel() =>
        new() { id = Id, isDiscovered = IsDiscovered, isRevealed = IsRevealed, isActive = IsActive, isRare = IsRare };
}

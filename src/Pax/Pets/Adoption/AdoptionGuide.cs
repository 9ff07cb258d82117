using System.Collections;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>The guide to the families begins as soon as a guest has shown what it loves.</summary>
public sealed class TutorialAdoptionConditional(ShelterService shelterService) : CityTutorialCondition
{
    public override bool ShouldStart() => HasNoMenu && shelterService.ShelterPets.Any(pet => pet.PetModel.Level > 0);
}

/// <summary>GENERATE_FAMILY: the first family comes, and loves what the first two guests love</summary>
public sealed class TxtCommandCreateAdopters(AdoptionSystem adoptionSystem) : TxtCommandBase
{
    private static readonly string[] s_loved = ["TAG_01", "TAG_06"];

    public override IEnumerator Process()
    {
        adoptionSystem.ForceFamily();
        if (adoptionSystem.Families.Count == 0) yield break;
        var family = adoptionSystem.Families[0];
        family.DesiredTags.Clear();
        family.DesiredTags.AddRange(s_loved);
        family.UndesiredTags.RemoveAll(s_loved.Contains);
    }
}

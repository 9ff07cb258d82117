using System.Collections;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>As soon as a guest has shown what it loves.</summary>
public sealed class TutorialAdoptionConditional : CityTutorialCondition
{
    [Inject] private readonly ShelterService _shelterService = null!;

    public override bool ShouldStart() => HasNoMenu && _shelterService.ShelterPets.Any(pet => pet.PetModel.Level > 0);
}

/// <summary>GENERATE_FAMILY: the first family comes, and loves what the first two guests love</summary>
public sealed class TxtCommandCreateAdopters : TxtCommandBase
{
    private static readonly string[] s_loved = ["TAG_01", "TAG_06"];

    [Inject] private readonly AdoptionSystem _adoptionSystem = null!;
    [Inject] private readonly NotificationsService _notifications = null!;

    public override IEnumerator Process()
    {
        _adoptionSystem.ForceFamily();
        if (_adoptionSystem.Families.Count == 0) yield break;
        var family = _adoptionSystem.Families[0];
        family.DesiredTags.Clear();
        family.DesiredTags.AddRange(s_loved);
        family.UndesiredTags.RemoveAll(s_loved.Contains);
        _notifications.RemoveNotificationsFromSource(family); // Poppy is about to tell of it.
    }
}

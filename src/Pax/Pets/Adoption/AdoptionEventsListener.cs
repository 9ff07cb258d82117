using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>What the rest of the game hears of families.</summary>
public sealed class AdoptionEventsListener(
    ShelterService shelter, PaxStatisticsService statistics, PetsCollectionQuestsService quests, IPaxAnalyticsService analytics,
    GameSystem game, World world)
{
    private const string Category = "Adoption", Sheet = "NOTIFICATIONS";

    [Inject] private readonly NotificationsService _notifications = null!;
    [Inject] private readonly AdoptionMenuController _menu = null!;

    public void OnAdoptionGenerated(FamilyModel family)
    {
        _notifications.EnqueueNotification(new NotificationModel(
            family, () => world.Texts.Get("ADOPTION_ARRIVED_TITLE", Sheet), () => world.Texts.Get("ADOPTION_ARRIVED_DESC", Sheet),
            "pet_icon_category_adoption", () => _menu.ShowWithSelectedFamily(family.Id)));
        analytics.SendPaxEvent("GENERATED", [Category]);
    }

    /// <summary>One that fails keeps the others from nothing: above all the guest has left.</summary>
    public void OnAdoptionCompleted(FamilyModel family, ShelterPetController pet)
    {
        var type = pet.PetModel.Type;
        var breed = pet.PetModel.Breed;
        Action[] steps =
        [
            () => shelter.RemoveShelterPet(pet), () => statistics.OnPetAdopted(type, breed), () => quests.UpdateQuest(breed),
            () => analytics.SendPaxEvent("COMPLETED", [Category]), () => game.SaveGame(),
            () => _notifications.RemoveNotificationsFromSource(family, pet),
        ];
        world.Log.Tell((Action?)Delegate.Combine(steps), static step => step(), "An adoption");
    }

    /// <summary>Takes back the banners which said that they had come.</summary>
    public void OnFamiliesLeft(IEnumerable<FamilyModel> families) => _notifications.RemoveNotificationsFromSource(families);
}

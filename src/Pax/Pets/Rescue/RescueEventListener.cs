using Pax.Engine;
using Torvane.Core;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

namespace Torvane.Pax.Pets;

/// <summary>Where a tap on a banner leads.</summary>
public interface IPetScreens
{
    void ShowStray(HomelessPetModel pet);
    void ShowGuest(ShelterPetController pet);
    void ShowInAlbum(ePetBreed breed);

    /// <summary>Opens a page of the animals' folder, in place of whatever is open.</summary>
    void ShowPage(ePetsSubMenuType page);
}

/// <summary>What the practice does when a stray is on offer, fetched, and let in.</summary>
public sealed class RescueEventListener(
    AmbulancesSystem vans, GameSystem game, ISoundService sounds, NotificationsService notifications,
    PetsCollectionUIAdapter pets, PetsCollectionService collection, IGameplayEventsListener gameplay,
    IPaxAnalyticsService analytics, World world, IProgressTimeReducerSystem films)
{
    [Inject] private readonly RescueService _rescue = null!;
    [Inject] private readonly IPetScreens _screens = null!;

    public void OnPetRescueStarted(HomelessPetModel pet)
    {
        if (vans.Ambulances is [var van, ..]) van.Dispatch();
        films.Renew(pet.TemplateId);
        sounds.PlaySound(PaxSounds.RESCUE_STARTED);
        gameplay.OnRescueStarted();
        Finish(pet, "STARTED");
    }

    public void OnPetRescueTimeFinished(HomelessPetModel pet)
    {
        Tell(pet, "RESCUE_COMPLETED", () => _rescue.CurrentRescue is { Status: eRescueStatus.Rescued } rescued && rescued.Pet == pet);
        sounds.PlaySound(pets.GetPetTypeById(pet.TemplateId) == ePetType.CAT
            ? PaxSounds.RESCUE_CAT_FINISHED : PaxSounds.RESCUE_DOG_FINISHED);
        if (vans.Ambulances is [var van, ..]) van.Comeback();
        gameplay.OnRescueTimeFinished();
        Finish(pet, "FINISHED");
    }

    /// <summary>True if his coat is new to the player.</summary>
    public bool OnPetRescueFinished(HomelessPetModel pet)
    {
        var isNew = collection.Unlock(pet.TemplateId);
        Finish(pet, "CLAIMED");
        return isNew;
    }

    /// <summary>Takes back the banners that lead to a stray who is no longer on offer.</summary>
    public void OnPetReplaced(HomelessPetModel pet) => notifications.RemoveNotificationsFromSource(pet);

    public void OnPetRescueGenerated(HomelessPetModel pet)
    {
        Tell(pet, "RESCUE_ARRIVED",
            () => _rescue.RescueSlots.Any(slot => slot.Pet == pet && slot.Status == eRescueStatus.WaitingRescue));
        Finish(pet, "GENERATED");
    }

    private void Tell(HomelessPetModel pet, string text, Func<bool> isStillTrue) => notifications.EnqueueNotification(
        new NotificationModel(pet, () => world.Texts.Get($"{text}_TITLE", "NOTIFICATIONS"),
            () => string.Format(world.GetInTurn($"{text}_DESC", "NOTIFICATIONS"), pet.Name), pets.GetPortraitForPet(pet.TemplateId),
            () => _screens.ShowStray(pet), isStillTrue));

    private void Finish(HomelessPetModel pet, string what)
    {
        _rescue.Tell();
        game.SaveGame();
        foreach (var breed in (string[])[$"{pets.GetPetBreedById(pet.TemplateId)}".ToLowerInvariant(), "Any"])
            analytics.SendPaxEvent(what, ["Rescue", breed]);
    }
}

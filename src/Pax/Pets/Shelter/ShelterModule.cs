using Autofac;

namespace Torvane.Pax.Pets;

public sealed class ShelterModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ShelterService>().AsSelf().As<IShelterService>().SingleInstance();
        builder.RegisterType<ShelterZonesService>().AsSelf().As<IShelterZonesService>().SingleInstance();
        builder.RegisterTypes(typeof(ShelterEventsListener), typeof(AutoManagerSimulationService)).SingleInstance();
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.SHELTER_PET, ViewsAtStart: 4, () => new ShelterPetGraph())
        {
            Clips = PetClips.Of(ePetType.ANY, ePetSize.ANY, isWell: true), Speed = 1.6f,
        });
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.SHELTER_WORKER, ViewsAtStart: 0, () => new ShelterWorkerGraph()));
        builder.AddGoods<ShelterService>(ShelterChoicePopupController.EndOfCare, (shelter, goods) =>
            shelter.ShelterPets.FirstOrDefault(pet => pet.Process.WaitId == goods.Id && goods.IsFor(pet.Process.StartProcessTimestamp))
                ?.Process.Job?.Finish());
        builder.MenusFollow<ShelterService>((shelter, tell) =>
        {
            shelter.PetEntered += _ => tell();
            shelter.PetChanged += _ => tell();
            shelter.PetLeft += _ => tell();
        });
    }
}

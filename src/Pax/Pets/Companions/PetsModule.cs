using Autofac;

namespace Torvane.Pax.Pets;

public sealed class PetsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(PetsSystem), typeof(PetNameService)).SingleInstance();
        builder.RegisterInstance(new PeopleMind(ePaxPeopleType.PET, ViewsAtStart: 12, () => new PetGraph())
        {
            Clips = PetClips.Of(ePetType.ANY, ePetSize.ANY, isWell: true), Speed = 2.4f,
        });
    }
}

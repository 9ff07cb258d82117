using Autofac;

namespace Torvane.Pax.Pets;

public sealed class PetTagsModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterTypes(typeof(PetTagGenerator), typeof(PetTagsUnlockService), typeof(PetTagsUIAdapter)).SingleInstance();
}

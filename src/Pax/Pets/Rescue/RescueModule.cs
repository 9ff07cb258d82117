using Autofac;

namespace Torvane.Pax.Pets;

public sealed class RescueModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(RescueService), typeof(RescueDailyChecksController), typeof(HomelessPetModelGenerator),
            typeof(RescueEventListener), typeof(PetDraftSystem), typeof(RescueUIAdapter)).SingleInstance();
        builder.AddGoods<RescueService>(RescueUIAdapter.EndOfTrip, (rescue, goods) =>
        {
            if (rescue.CurrentRescue is { Status: eRescueStatus.Rescuing, Pet: { } pet } current
                && pet.TemplateId == goods.Id && goods.IsFor(pet.Name)) current.CompleteRescueTime();
        });
        builder.MenusFollow<RescueService>((rescue, tell) => rescue.RescuesChanged += tell);
        builder.AddReminder<RescueService>("PENDING_RESCUE", s => s.GetWaits(eRescueStatus.Rescuing), threshold: 0);
        builder.AddReminder<RescueService>("RESCUE_PETITION", s => s.GetWaits(eRescueStatus.Empty), threshold: 0);
    }
}

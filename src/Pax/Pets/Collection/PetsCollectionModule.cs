using Autofac;

namespace Torvane.Pax.Pets;

public sealed class PetsCollectionModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(
            typeof(PetsCollectionService), typeof(PetsCollectionQuestsService), typeof(PetsCollectionUIAdapter)).SingleInstance();
        builder.AddGoods<PetsCollectionService>(QuestRewards.Trivia, (collection, trivia) => collection.UnlockTriviaOf(trivia.Id));
        builder.AddPetsPage<CollectionSubMenu>();
        builder.AddMenu<CollectionInfoPopup, CollectionInfoPopupController>();
        builder.MenusFollow<PetsCollectionQuestsService>((quests, tell) => quests.QuestsChanged += tell);
    }
}

using Autofac;

namespace Torvane.Pax.Game;

public sealed class DecksModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<DeckSystem>().SingleInstance();
        builder.JoinGame<DeckSystem>(s => s.Initialize(), dispose: s => s.Dispose());
        builder.JoinSave<DeckSystem>("deckSaveModel",
            (s, root) => root.deckSaveModel = s.GeneratePersistentModel(),
            (s, root) => s.LoadPersistentModel(root.deckSaveModel));
    }
}

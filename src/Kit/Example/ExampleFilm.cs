using Pax.Engine;
using Torvane.Online;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>Video ads of the example game: a picture of a dog below the countdown of <see cref="FilmScreen"/>.</summary>
public sealed class ExampleFilm(World world) : IVideoAdProvider
{
    public string Name => "Example Films";
    public bool IsVideoAvailable => true;

    public bool ShowVideo(Action<bool> onEnd)
    {
        var film = world.Scenes.Find(ExampleGame.Name)!.AddChild(nameof(FilmScreen));
        film.Add<FilmScreen>(screen => screen.OnEnd = onEnd);
        var background = film.AddChild("Street").Add<Picture>(picture => picture.Color = Theme.Tile).Fill();
        background.Object.SiblingIndex = 0;
        background.Object.AddChild("Star").Add<FigurePicture>(figure => figure.Body = Pets.Of(PetKind.Dog, 1)).Fill(60, 100, 60, 60);
        return true;
    }
}

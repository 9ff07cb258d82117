using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>
/// The last look at a guest: it walks out of the garden before its family, and the menus are out of sight until both have gone as far
/// as the corner. They walk on down the street when the player has turned to something else.
/// </summary>
public sealed class Farewell(PaxUISystem uiSystem, IPaxCameraService camera, World world)
{
    private const float FlightSeconds = 0.7f, SecondsInTheStreet = 35;

    /// <summary>Where no neighbour walks and nothing stands. They cut the corner: beyond it a street lamp would hide them.</summary>
    private static readonly Stop[] s_way = [At(29.1f, 21.2f), At(29.1f, 24.9f), At(30.5f, 26.3f), At(80, 26.3f)];
    private static readonly Vector3 s_beforePerson = new(-0.2f, 0, -0.7f);

    private SceneObject? _person, _goodbye;

    public void Begin(FamilyModel family, ShelterPetModel pet)
    {
        if (world.Scenes.Find(CityScene.Name) is not { } city) return;
        var person = city.AddChild("NewFamily");
        person.Add(new Figure(Game.City.People.Of(FamilyLooks.LikenessOf(family.Portrait), Mood.Happy)));
        person.AddChild(pet.TemplateId, s_beforePerson).Add(new Figure(Game.City.Pets.Of(pet.TemplateId)));
        person.Add(new Stroller { Way = s_way }).StartAt(0);
        world.Tweens.Sequence(person).Interval(SecondsInTheStreet).Append(person.Destroy);
        _person = person;
        _goodbye = SayGoodbye(pet.Name);
        uiSystem.ShowMenus(false);
        camera.CloseUp(person.AddChild("BetweenThem", s_beforePerson / 2), FlightSeconds); // Or a tall window cuts off a large dog's face.
    }

    /// <summary>
    /// Called once the thanks are paid. The menus come back when both have reached the corner, and hear no click before. Whoever
    /// has turned to something else sees them already.
    /// </summary>
    public void End()
    {
        if (_person is not { } person) return;
        _person = null;
        uiSystem.InputModule.Hold();
        world.Loop.Start(async () =>
        {
            await world.Loop.Until(
                () => !uiSystem.AreMenusHidden || !person.Exists() || person.Position.Z >= s_way[2].Place.Z - 0.1f, uiSystem.Object.Lifetime);
            uiSystem.InputModule.Release();
            camera.Unlock();
            uiSystem.ShowMenus(true);
            _goodbye?.Destroy();
        });
    }

    /// <summary>Words of farewell, at the foot of the window.</summary>
    private SceneObject SayGoodbye(string name)
    {
        var place = uiSystem.Object.AddChild("Goodbye");
        place.Add<Area>().Fill();
        var words = new Layout(place).Label("Words", TextStyle.OverWorld with { Size = 22, Outline = 3 })
            .Size(Theme.DockWidth, 70).At(Points.Foot, Points.Foot, 0, 16);
        words.Text = string.Format(world.GetInTurn("UI_ADOPTION_FAREWELL"), name);
        return place;
    }

    private static Stop At(float x, float z) => new(new Vector3(x, 0.02f, z));
}

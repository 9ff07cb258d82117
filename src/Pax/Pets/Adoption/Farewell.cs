using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Core;
using Torvane.Pax.Game.City;
using Torvane.UI;

namespace Torvane.Pax.Pets;

/// <summary>
/// The last look at a guest: it walks out of the garden before its family, and the menus are out of sight as long as the rosettes fly.
/// Both walk on down the street when the player has turned to something else.
/// </summary>
public sealed class Farewell(PaxUISystem uiSystem, IPaxCameraService camera, World world)
{
    private const float FlightSeconds = 0.7f, SecondsInTheStreet = 35;

    /// <summary>
    /// Along the wall: guests keep to the middle of the path, and in the street, where clients walk, nobody looks at them any more.
    /// </summary>
    private static readonly Stop[] s_way = [At(28.6f, 20.5f), At(28.6f, 26.3f), At(80, 26.3f)];
    private static readonly Vector3 s_beforePerson = new(-0.2f, 0, -0.7f);

    private SceneObject? _goodbye;

    public void Begin(FamilyModel family, ShelterPetModel pet)
    {
        if (world.Scenes.Find(CityScene.Name) is not { } city) return;
        var person = city.AddChild("NewFamily");
        person.Add(new Figure(Game.City.People.Of(FamilyLooks.LikenessOf(family.Portrait), Mood.Happy)));
        person.AddChild(pet.TemplateId, s_beforePerson).Add(new Figure(Game.City.Pets.Of(pet.TemplateId)));
        person.Add(new Stroller { Way = s_way }).StartAt(0);
        world.Tweens.Sequence(person).Interval(SecondsInTheStreet).Append(person.Destroy);
        _goodbye = SayGoodbye(pet.Name);
        uiSystem.ShowMenus(false);
        camera.CloseUp(person.AddChild("BetweenThem", s_beforePerson / 2), FlightSeconds); // Or a tall window cuts off a large dog's face.
    }

    /// <summary>Called once the thanks are paid, also if nobody has left.</summary>
    public void End()
    {
        if (_goodbye is null) return;
        _goodbye.Destroy();
        _goodbye = null;
        camera.Unlock();
        uiSystem.ShowMenus(true);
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

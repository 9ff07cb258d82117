using System.Numerics;
using Pax.Engine;
using Torvane.Cameras;
using Torvane.Pax.Game.City;
using Figures = Torvane.Pax.Game.City.People;

namespace Torvane.Pax.Pets;

/// <summary>
/// The last look at a guest: it walks out of the garden beside its family, and the menus are out of sight meanwhile. Both walk on
/// down the street when the player has turned to something else.
/// </summary>
public sealed class Farewell(PaxGameStaticModel data, PaxUISystem uiSystem, IPaxCameraService camera, World world)
{
    private const float FlightSeconds = 0.7f, SecondsInTheStreet = 35;

    private const string Glasses = "family_eyes_3";

    private static readonly Stop[] s_way = [At(28.9f, 20.8f), At(28.9f, 26.7f), At(-20, 26.7f)];
    private static readonly Vector3 s_besidePerson = new(-0.6f, 0, -0.1f);

    private bool _isOn;

    public void Begin(FamilyModel family, string petId)
    {
        if (world.Scenes.Find(CityScene.Name) is not { } city) return;
        var person = city.AddChild("NewFamily");
        person.Add(new Figure(FindBody(family.Portrait)));
        person.AddChild(petId, s_besidePerson).Add(new Figure(Game.City.Pets.Of(petId)));
        person.Add(new Stroller { Way = s_way }).StartAt(0);
        world.Tweens.Sequence(person).Interval(SecondsInTheStreet).Append(person.Destroy);
        _isOn = true;
        uiSystem.ShowMenus(false);
        camera.CloseUp(person, FlightSeconds);
    }

    public void End()
    {
        if (!_isOn) return;
        _isOn = false;
        camera.Unlock();
        uiSystem.ShowMenus(true);
    }

    private static Stop At(float x, float z) => new(new Vector3(x, 0.02f, z));

    /// <summary>Whoever was in the picture of the family is also seen in the street.</summary>
    private Body FindBody(PortraitModel portrait)
    {
        var pieces = data.portraitPieces.Values.Where(piece => portrait.Layers.Any(layer => layer.SpriteId == piece.spriteId)).ToList();
        return Figures.Like(
            portrait.Gender == eGender.FEMALE,
            skin: pieces.Find(piece => piece.skinColorId != "")?.skinColorId switch
            {
                "DARK" => Paint.Hex("B87A50"), "TAN" => Paint.Hex("E3AC7C"), _ => Paint.Hex("FFDDBB"),
            },
            hair: pieces.Find(piece => piece.colorId != "")?.colorId switch
            {
                "BLACK" => Paint.Hex("3B2F3F"), "BLOND" => Paint.Hex("E0A043"), "GREY" => Paint.Hex("AEB7C8"), _ => Paint.Hex("6A4230"),
            },
            top: pieces.Find(piece => piece.spriteId.StartsWith("family_outfit"))?.spriteId switch
            {
                "family_outfit_m_1" => Paint.Hex("34466F"), "family_outfit_m_2" => Paint.Hex("36A88F"),
                "family_outfit_m_4" => Paint.Hex("F0705C"), "family_outfit_f_1" => Paint.Hex("23806F"),
                "family_outfit_f_2" => Paint.Hex("8B6BE0"), "family_outfit_f_4" => Paint.Hex("F28BA8"), _ => Paint.Hex("5FB2EE"),
            },
            hasGlasses: pieces.Exists(piece => piece.spriteId == Glasses), Mood.Happy);
    }
}

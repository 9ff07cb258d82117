using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Pets;

/// <summary>Translates a portrait into the look of a person in the city: clothes, hair, skin, glasses and beard.</summary>
public static class FamilyLooks
{
    // The keys are the ends of the names of the portrait's pictures.
    private static readonly Dictionary<string, (Outfit Outfit, Color Cloth, Color Trim)> s_outfits = new()
    {
        ["m_1"] = (Outfit.Suit, Paint.Hex("34466F"), Paint.Hex("F0625A")), ["f_1"] = (Outfit.Suit, Paint.Hex("23806F"), Paint.Hex("FFB52E")),
        ["m_2"] = (Outfit.Jumper, Paint.Hex("36A88F"), default), ["f_2"] = (Outfit.Jumper, Paint.Hex("8B6BE0"), default),
        ["m_3"] = (Outfit.Shirt, Paint.Hex("5FB2EE"), Paint.Hex("BDE0FA")), ["f_4"] = (Outfit.Shirt, Paint.Hex("F28BA8"), Paint.Hex("FFD3DF")),
        ["m_4"] = (Outfit.Stripes, Paint.White, Paint.Hex("F0705C")), ["f_3"] = (Outfit.Stripes, Paint.White, Paint.Hex("5FB2EE")),
    };

    private static readonly Dictionary<string, Hair> s_hair = new()
    {
        ["m_1"] = Hair.Short, ["m_2"] = Hair.Tuft, ["f_1"] = Hair.Long, ["f_2"] = Hair.Bun, ["f_3"] = Hair.Curls,
    };

    public static Likeness LikenessOf(PortraitModel portrait)
    {
        // The name of a hair piece ends with its style and its colour, as in "m_1_black".
        var hair = FindPiece("hair");
        var endOfStyle = hair.LastIndexOf('_');
        var hairStyle = hair[..Math.Max(0, endOfStyle)];
        var hairColor = hair[(endOfStyle + 1)..];
        var outfit = s_outfits.GetValueOrDefault(FindPiece("outfit"), s_outfits["m_2"]);
        return new Likeness(
            GetSkinPaint(FindPiece("body")), GetHairPaint(hairColor), s_hair.GetValueOrDefault(hairStyle),
            outfit.Outfit, outfit.Cloth, outfit.Trim, HasGlasses: FindPiece("eyes") == "3", HasBeard: FindPiece("beard") != "");

        string FindPiece(string category)
        {
            var prefix = $"family_{category}_";
            return portrait.Layers.FirstOrDefault(layer => layer.SpriteId.StartsWith(prefix)).SpriteId?[prefix.Length..] ?? "";
        }
    }

    private static Color GetSkinPaint(string body) => body switch
    {
        "1_dark" => Paint.Hex("B87A50"),
        "1_tan" => Paint.Hex("E3AC7C"),
        _ => Paint.Hex("FFDDBB"),
    };

    private static Color GetHairPaint(string color) => color switch
    {
        "black" => Paint.Hex("3B2F3F"),
        "blond" => Paint.Hex("E0A043"),
        "grey" => Paint.Hex("AEB7C8"),
        _ => Paint.Hex("6A4230"),
    };
}

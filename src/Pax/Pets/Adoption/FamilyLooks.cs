using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Pets;

/// <summary>Whoever is known by a portrait looks like it in the street, too. The names are those of the portrait's pieces.</summary>
public static class FamilyLooks
{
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
        var hair = Find("hair");
        var outfit = s_outfits.GetValueOrDefault(Find("outfit"), s_outfits["m_2"]);
        return new Likeness(
            Find("body") switch { "1_dark" => Paint.Hex("B87A50"), "1_tan" => Paint.Hex("E3AC7C"), _ => Paint.Hex("FFDDBB") },
            hair[(hair.LastIndexOf('_') + 1)..] switch
            {
                "black" => Paint.Hex("3B2F3F"), "blond" => Paint.Hex("E0A043"), "grey" => Paint.Hex("AEB7C8"), _ => Paint.Hex("6A4230"),
            },
            s_hair.GetValueOrDefault(hair[..Math.Max(0, hair.LastIndexOf('_'))]), outfit.Outfit, outfit.Cloth, outfit.Trim,
            HasGlasses: Find("eyes") == "3", HasBeard: Find("beard") != "");

        string Find(string kind)
        {
            var start = $"family_{kind}_";
            return portrait.Layers.FirstOrDefault(layer => layer.SpriteId.StartsWith(start)).SpriteId?[start.Length..] ?? "";
        }
    }
}

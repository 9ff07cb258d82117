namespace Torvane.Pax.Game;

public enum ePortraitPieceCategoryType { UNKNOWN, BODY, HEAD, OUTFIT, BEARD, EYEBROWS, EYES, HAIR, MOUTH, NOSE }

public sealed class PortraitPieceCategoryStaticModel
{
    public string id = "";
    public ePortraitPieceCategoryType type;

    /// <summary>Order in which the pieces of a portrait are drawn: a higher layer covers the lower ones.</summary>
    public int layer;
    public string gender = "";
    public bool mandatory;
}

public sealed class PortraitPieceStaticModel
{
    public string id = "";
    public string categoryId = "";

    /// <summary>Id of the hair colour of this piece; empty if it shows no hair.</summary>
    public string colorId = "";
    public string skinColorId = "";
    public string spriteId = "";
}

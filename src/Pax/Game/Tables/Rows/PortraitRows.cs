namespace Torvane.Pax.Game;

public enum ePortraitPieceCategoryType { UNKNOWN, BODY, HEAD, OUTFIT, BEARD, EYEBROWS, EYES, HAIR, MOUTH, NOSE }

public sealed class PortraitPieceCategoryStaticModel
{
    public string id = "";
    public ePortraitPieceCategoryType type;

    /// <summary>Higher ones are drawn later.</summary>
    public int layer;
    public string gender = "";
    public bool mandatory;
}

public sealed class PortraitPieceStaticModel
{
    public string id = "";
    public string categoryId = "";

    /// <summary>The colour of its hair, if it has any.</summary>
    public string colorId = "";
    public string skinColorId = "";
    public string spriteId = "";
}

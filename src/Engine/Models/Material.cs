namespace Pax.Engine;

/// <summary>A colour that covers a model or figure. The colour's opacity says how strongly.</summary>
public sealed record Material(string Name, Color Color)
{
    /// <summary>Creates a material that makes a model's own colours brighter by this share: 0.2 is 20%.</summary>
    public static Material Lighter(string name, float share)
    {
        var negativeBlack = Color.Black.Fade(-share);
        return new Material(name, negativeBlack);
    }
}

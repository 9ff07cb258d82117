namespace Pax.Engine;

/// <summary>A colour that covers a model or figure. The colour's opacity says how strongly.</summary>
public sealed record Material(string Name, Color Color)
{
    /// <summary>Creates a material that makes a model's own colours brighter by this share: 0.2 is 20%.</summary>
    public static Material Lighter(string name, float share)
    {
        // The renderer mixes the colours by opacity. With black at −0.2, that gives 1.2 times the model's own colour.
        var negativeBlack = Color.Black.Fade(-share);
        return new Material(name, negativeBlack);
    }
}

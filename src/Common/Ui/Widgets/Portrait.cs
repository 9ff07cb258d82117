using Pax.Engine;

namespace Torvane.UI;

/// <summary>A person's or an animal's face in a frame, whose colour shows how rare they are. <see cref="Layout"/> creates it.</summary>
public sealed class Portrait : Component
{
    public Picture Frame { get; set; } = null!;
    public Picture Ground { get; set; } = null!;
    public Picture Face { get; set; } = null!;
    private Picture? _smile;

    /// <summary>Whether a broad smile is drawn over the mouth, which is at the same place in every face.</summary>
    public bool Smiles
    {
        set
        {
            if (value && _smile is null)
            {
                _smile = Face.Object.AddChild("Smile").Add<Picture>(picture =>
                {
                    picture.Image = "mouth-2";
                    picture.CatchesPointer = false;
                });
                _smile.Fill();
            }
            _smile?.Enabled = value;
        }
    }

    public Picture? WordBack { get; set; }

    /// <summary>Names the rarity, such as "Rare". Null if the portrait was created without this text.</summary>
    public TextLocalize? Word { get; set; }

    /// <param name="wordKey">Key of the text that names the rarity.</param>
    public void Show(string image, Rarity rarity, string wordKey)
    {
        Face.Image = image;
        Frame.Color = rarity.Frame;
        Ground.Color = rarity.Ground;
        WordBack?.Color = rarity.Frame;
        if (Word is null || Word.key == wordKey) return;
        Word.key = wordKey;
        Word.Localize();
    }
}

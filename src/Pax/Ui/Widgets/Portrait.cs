using Pax.Engine;

namespace Torvane.UI;

/// <summary>Someone's face in the frame of his rarity, which can become someone else's.</summary>
public sealed class Portrait : Component
{
    public Picture Frame { get; set; } = null!;
    public Picture Ground { get; set; } = null!;
    public Picture Face { get; set; } = null!;
    private Picture? _smile;

    /// <summary>All faces have their mouth at the same place, so that a broad smile fits each.</summary>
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

    /// <summary>Only a large one says how rare he is.</summary>
    public Picture? WordBack { get; set; }
    public TextLocalize? Word { get; set; }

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

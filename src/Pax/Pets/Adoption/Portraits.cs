using Pax.Engine;
using Torvane.Modules.CollectionUtils;

namespace Torvane.Pax.Pets;

public enum eGender { ANY, MALE, FEMALE }

public sealed class PortraitSaveModel
{
    public List<PortraitLayerSaveModel> layers = [];
    public eGender gender;
}

public sealed class PortraitLayerSaveModel
{
    public int index;
    public string spriteId = "";
}

/// <summary>One picture of a portrait. Pictures with a higher index cover those with a lower one.</summary>
public readonly record struct PortraitLayerModel(int Index, string SpriteId);

/// <summary>Portrait of a person, made of pictures that lie on top of each other.</summary>
public sealed record PortraitModel(eGender Gender, IReadOnlyList<PortraitLayerModel> Layers)
{
    public PortraitModel(PortraitSaveModel record)
        : this(record.gender, [.. record.layers.Select(layer => new PortraitLayerModel(layer.index, layer.spriteId))]) { }

    public PortraitSaveModel GeneratePersistentModel() => new()
    {
        gender = Gender,
        layers = [.. Layers.Select(layer => new PortraitLayerSaveModel { index = layer.Index, spriteId = layer.SpriteId })],
    };
}

/// <summary>Creates random portraits from the pieces in the tables.</summary>
public sealed class PortraitCreationService(PaxGameStaticModel data, World world)
{
    private static readonly ePortraitPieceCategoryType[] s_categoryTypes =
        [.. Enum.GetValues<ePortraitPieceCategoryType>().Where(type => type != ePortraitPieceCategoryType.UNKNOWN)];

    /// <summary>Creates a portrait with at most one piece of each type. All pieces match in the colours of hair and skin.</summary>
    public PortraitModel CreateRandomPortrait()
    {
        var gender = world.Random.Unit() > 0.5f ? eGender.MALE : eGender.FEMALE;
        var layers = new List<PortraitLayerModel>();
        var hairColor = "";
        var skinColor = "";
        foreach (var type in s_categoryTypes)
        {
            if (ChooseCategory(type, gender) is not { } category) continue;
            var pieces = data.portraitPieces.Values.Where(piece => piece.categoryId == category.id).ToList();
            var isLeftOut = !category.mandatory && world.Random.Int(0, pieces.Count + 1) == 0;
            if (isLeftOut) continue;
            pieces.Shuffle(world.Random);
            var chosen = pieces.Find(piece => Matches(hairColor, piece.colorId) && Matches(skinColor, piece.skinColorId));
            if (chosen is null)
            {
                world.Log.Error($"could not find any piece for category = {category.id}");
                continue;
            }
            // The first piece that has a colour decides it for all pieces after it.
            if (hairColor == "") hairColor = chosen.colorId;
            if (skinColor == "") skinColor = chosen.skinColorId;
            layers.Add(new PortraitLayerModel(category.layer, chosen.spriteId));
        }
        if (skinColor == "") world.Log.Error("a model was generated without skincolor");
        if (hairColor == "") world.Log.Error("a model was generated without haircolor");
        return new PortraitModel(gender, layers);
    }

    private PortraitPieceCategoryStaticModel? ChooseCategory(ePortraitPieceCategoryType type, eGender gender) =>
        data.portraitPieceCategories.Values
            .Where(category => category.type == type && IsFor(gender, category))
            .ToList().GetRandom(world.Random);

    private static bool IsFor(eGender gender, PortraitPieceCategoryStaticModel category)
    {
        var genderOfCategory = Enum.TryParse<eGender>(category.gender, out var parsed) ? parsed : eGender.ANY;
        return genderOfCategory == eGender.ANY || genderOfCategory == gender;
    }

    /// <summary>Whether a piece of this colour can be added. An empty colour matches all others.</summary>
    private static bool Matches(string chosenColor, string color) => chosenColor == "" || color == "" || chosenColor == color;
}

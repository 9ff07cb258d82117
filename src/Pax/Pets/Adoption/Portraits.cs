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

/// <summary>One picture of a face; a higher index lies over a lower one.</summary>
public readonly record struct PortraitLayerModel(int Index, string SpriteId);

/// <summary>Somebody's face, as pictures that are stacked.</summary>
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

/// <summary>Draws a face: of each kind of piece one, in colours that go together.</summary>
public sealed class PortraitCreationService(PaxGameStaticModel data, World world)
{
    private static readonly ePortraitPieceCategoryType[] s_types =
        [.. Enum.GetValues<ePortraitPieceCategoryType>().Where(type => type != ePortraitPieceCategoryType.UNKNOWN)];

    public PortraitModel CreateRandomPortrait()
    {
        var gender = world.Random.Unit() > 0.5f ? eGender.MALE : eGender.FEMALE;
        var layers = new List<PortraitLayerModel>();
        var hair = "";
        var skin = "";
        foreach (var type in s_types)
        {
            if (ChooseCategory(type, gender) is not { } category) continue;
            var pieces = data.portraitPieces.Values.Where(piece => piece.categoryId == category.id).ToList();
            if (!category.mandatory && world.Random.Int(0, pieces.Count + 1) == 0) continue;
            pieces.Shuffle(world.Random);
            if (pieces.Find(piece => GoesWith(hair, piece.colorId) && GoesWith(skin, piece.skinColorId)) is not { } chosen)
            {
                world.Log.Error($"could not find any piece for category = {category.id}");
                continue;
            }
            // The first piece of a colour decides it for the whole face.
            if (hair == "") hair = chosen.colorId;
            if (skin == "") skin = chosen.skinColorId;
            layers.Add(new PortraitLayerModel(category.layer, chosen.spriteId));
        }
        if (skin == "") world.Log.Error("a model was generated without skincolor");
        if (hair == "") world.Log.Error("a model was generated without haircolor");
        return new PortraitModel(gender, layers);
    }

    private PortraitPieceCategoryStaticModel? ChooseCategory(ePortraitPieceCategoryType type, eGender gender) =>
        data.portraitPieceCategories.Values
            .Where(category => category.type == type && GenderOf(category) is var one && (one == eGender.ANY || one == gender))
            .ToList().GetRandom(world.Random);

    private static eGender GenderOf(PortraitPieceCategoryStaticModel category) =>
        Enum.TryParse<eGender>(category.gender, out var gender) ? gender : eGender.ANY;

    private static bool GoesWith(string chosen, string color) => chosen == "" || color == "" || chosen == color;
}

using Pax.Engine;

namespace Torvane.Core.Game.Utils;

/// <summary>Lets models wear something for a while, and gives them back what they wore before.</summary>
public sealed class MaterialChanger(IReadOnlyList<Model> models)
{
    private readonly Material?[][] _worn = [.. models.Select(model =>
        Enumerable.Range(0, model.Mesh?.Parts.Count ?? 0).Select(model.MaterialOf).ToArray())];

    /// <summary>All parts take it, except those whose name holds one of the words.</summary>
    public void ChangeMaterial(Material material, params ReadOnlySpan<string> excludedWords)
    {
        foreach (var model in models)
            if (model.Exists()) model.Wear(material, excludedWords);
    }

    public void ResetMaterial()
    {
        for (var i = 0; i < models.Count; i++)
            for (var part = 0; models[i].Exists() && part < _worn[i].Length; part++) models[i].SetMaterial(part, _worn[i][part]);
    }
}

using Pax.Engine;

namespace Torvane.Core;

/// <summary>Lets everything that is shown below an object wear a material, and gives it back what it wore at first.</summary>
public sealed class MaterialChanger
{
    private readonly (Model Model, Material?[] Own)[] _models;
    private readonly (Figure Figure, Material? Own)[] _figures;

    public MaterialChanger(SceneObject thing)
    {
        _models = [.. thing.GetAllBelow<Model>(inactive: true).Select(model => (model, OwnOf(model)))];
        _figures = [.. thing.GetAllBelow<Figure>(inactive: true).Select(figure => (figure, figure.Material))];
    }

    /// <summary>Parts whose name holds one of the words stay as they are.</summary>
    public void ChangeMaterial(Material? material, params ReadOnlySpan<string> excludedWords)
    {
        foreach (var (model, _) in _models) model.Wear(material, excludedWords);
        foreach (var (figure, _) in _figures) figure.Material = material;
    }

    /// <summary>What a model's first part wore. The index counts the models below the object, in the order of the tree.</summary>
    public Material? GetOriginalMaterial(int index) => _models.ElementAtOrDefault(index).Own?.FirstOrDefault();

    public void ResetMaterial()
    {
        foreach (var (model, own) in _models)
            for (var part = 0; part < own.Length; part++) model.SetMaterial(part, own[part]);
        foreach (var (figure, own) in _figures) figure.Material = own;
    }

    private static Material?[] OwnOf(Model model) => [.. Enumerable.Range(0, model.Mesh?.Parts.Count ?? 0).Select(model.MaterialOf)];
}

/// <summary>The inside of a house, as a box around its object.</summary>
public sealed class InteriorArea : Component;

/// <summary>Whoever has one wears one material in houses and another one outside.</summary>
public sealed class InteriorMaterialChanger : Component, ITouched
{
    private readonly List<InteriorArea> _areas = [];
    private MaterialChanger? _changer;

    public Material? OutsideMaterial { get; init; }
    public Material? InsideMaterial { get; init; }

    /// <summary>Parts whose name holds one of them never change.</summary>
    public string[] MaterialExcludeWords { get; init; } = [];

    /// <summary>Looks anew whether it is in a house. For whoever is put there instead of walking in.</summary>
    public void ForceOverlap()
    {
        _areas.Clear();
        foreach (var around in World.Space.Around(Object.Position, radius: 1)) OnTouchBegins(around);
        Refresh();
    }

    public void OnTouchBegins(Collider other)
    {
        if (other.Object.Get<InteriorArea>() is not { } area || _areas.Contains(area)) return;
        _areas.Add(area);
        Refresh();
    }

    public void OnTouchEnds(Collider other)
    {
        if (_areas.RemoveAll(area => area.Object == other.Object) > 0) Refresh();
    }

    protected override void OnFirstFrame() => Refresh();

    /// <summary>Gives back what was worn before this component came.</summary>
    protected override void OnDestroyed() => _changer?.ResetMaterial();

    private void Refresh() => (_changer ??= new MaterialChanger(Object))
        .ChangeMaterial(_areas.Count > 0 ? InsideMaterial : OutsideMaterial, MaterialExcludeWords);
}

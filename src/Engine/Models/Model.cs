namespace Pax.Engine;

/// <summary>Shows a mesh at its object's place. Its parts can look different from those of other copies.</summary>
public sealed class Model : Component
{
    private Material?[] _materials = [];

    public Model() { }
    public Model(Mesh mesh) => Mesh = mesh;

    public Mesh? Mesh { get; set; }

    /// <summary>How much of the part "fill" is there, from its foot up: 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    /// <summary>How white it flashes: 0 to 1.</summary>
    public float Flash { get; set; }

    public bool CastsShadow { get; set; } = true;

    /// <summary>What a part wears; none when it shows its own colours.</summary>
    public Material? MaterialOf(int part) => part < _materials.Length ? _materials[part] : null;

    public void SetMaterial(int part, Material? material)
    {
        if (part >= _materials.Length) Array.Resize(ref _materials, Mesh?.Parts.Count ?? part + 1);
        _materials[part] = material;
    }

    /// <summary>All parts take it, except those whose name holds one of the words; none gives them their own colours back.</summary>
    public void Wear(Material? material, params ReadOnlySpan<string> exceptWords)
    {
        for (var part = 0; part < Mesh?.Parts.Count; part++)
            if (!HasWord(Mesh.Parts[part], exceptWords)) SetMaterial(part, material);
    }

    /// <summary>No part wears anything.</summary>
    public bool IsPlain => Array.TrueForAll(_materials, material => material is null);

    protected override void OnEnabled() => World.Stage.Models.Add(this);
    protected override void OnDisabled() => World.Stage.Models.Remove(this);

    private static bool HasWord(string name, ReadOnlySpan<string> words)
    {
        foreach (var word in words)
            if (name.Contains(word, StringComparison.Ordinal)) return true;
        return false;
    }
}

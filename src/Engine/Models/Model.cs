namespace Pax.Engine;

/// <summary>Shows a mesh at the place of its object. Each copy can give the parts of the mesh other materials.</summary>
public sealed class Model : Component
{
    private Material?[] _materials = [];

    public Model() { }
    public Model(Mesh mesh) => Mesh = mesh;

    public Mesh? Mesh { get; set; }

    /// <summary>Factor on the height of the mesh's part "fill" above the mesh's origin, from 0 to 1. It shows how full a container is.</summary>
    public float Fill { get; set; } = 1;

    public bool CastsShadow { get; set; } = true;

    /// <summary>Material of the part with this index. Null if the part shows its own colours.</summary>
    public Material? MaterialOf(int part) => part < _materials.Length ? _materials[part] : null;

    public void SetMaterial(int part, Material? material)
    {
        if (part >= _materials.Length) Array.Resize(ref _materials, Mesh?.Parts.Count ?? part + 1);
        _materials[part] = material;
    }

    /// <summary>Gives a material to all parts, except those whose name contains one of the words. Null restores their own colours.</summary>
    public void Wear(Material? material, params ReadOnlySpan<string> exceptWords)
    {
        for (var part = 0; part < Mesh?.Parts.Count; part++)
            if (!HasWord(Mesh.Parts[part], exceptWords)) SetMaterial(part, material);
    }

    /// <summary>Whether all parts show their own colours.</summary>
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

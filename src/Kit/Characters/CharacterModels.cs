using Newtonsoft.Json;
using R3;

namespace Torvane.Core;

public class CharacterStaticModel
{
    public string id = "";
    public string name = "";
    public string view = "";
    public int rarity;
    public int max_level;
    public string[] evolution_items = [];
    public int[] evolution_quantity = [];
    public string[] evolution_resources = [.. Enumerable.Repeat("", 10)];
    public int[] evolution_amounts = [];
    public string evolution_target = "";
    public int[] experience_required = [];
    public string exp_curve = "";
    public int[] hp = [];
    public string hp_curve = "";

    // These return copies, so that callers can't change the row.
    [JsonIgnore] public string[] EvolutionItems => [.. evolution_items];
    [JsonIgnore] public int[] EvolutionQuantity => [.. evolution_quantity];
    [JsonIgnore] public string[] EvolutionResources => [.. evolution_resources];
    [JsonIgnore] public int[] EvolutionAmount => [.. evolution_amounts];
    [JsonIgnore] public int[] ExperienceRequired => [.. experience_required];
    [JsonIgnore] public int[] HP => [.. hp];
}

public class CharacterDynamicModel
{
    public string id = null!;
    public string templateId = null!;
    public int fragments;
    public int current_health;
    public string[]? equipped_items;
    public string[]? inventories;

    private readonly ReactiveProperty<int> _level = new();
    private readonly ReactiveProperty<int> _xp = new();

    public int level { get => _level.Value; set => _level.Value = value; }
    public int xp { get => _xp.Value; set => _xp.Value = value; }

    [JsonIgnore] public Observable<int> LevelChanges => _level;
    [JsonIgnore] public Observable<int> ExperienceChanges => _xp;
}

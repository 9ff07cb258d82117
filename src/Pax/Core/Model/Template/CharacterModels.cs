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
    public string[] evolution_resources = [];
    public int[] evolution_amounts = [];
    public string evolution_target = "";
    public int[] experience_required = [];
    public string exp_curve = "";
    public int[] hp = [];
    public string hp_curve = "";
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

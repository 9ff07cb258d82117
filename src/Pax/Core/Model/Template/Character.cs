namespace Torvane.Core;

public class Character(CharacterStaticModel template, CharacterDynamicModel data) : IModel
{
    public delegate Character Factory(CharacterStaticModel template, CharacterDynamicModel data);

    public CharacterStaticModel Template => template;
    public CharacterDynamicModel Data => data;

    /// <summary>Who this character can become.</summary>
    public Character? EvolutionTarget { get; set; }

    public string Id { get => data.id; set => data.id = value; }
    public int Level { get => data.level; set => data.level = value; }
}

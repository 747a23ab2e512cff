using Krelo.Data;

namespace Krelo.Profile;

/// <summary>Level of a character, with its stats at each level.</summary>
public class CharacterLevel : LevelBase
{
    public List<DataLevel> ListDataLevel { get; set; } = [];
    public virtual float ExpCurrent { get; set; }

    public virtual float GetPercentExp() => 0;
    public virtual void ModifyExp(long amount) { }
    public virtual void SetCurrentExp(float value) { }
    public virtual void OnChangeExp() { }
}

using Krelo.Combat;
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>The level of an enemy, and the experience that it is worth.</summary>
public sealed class EnemyLevel : CharacterLevel
{
    float _exp;

    public EnemyLevel(List<DataLevel> levels) => (ListDataLevel, LevelMin, LevelMax) = (levels, 0, 100);

    public override float ExpCurrent { get => _exp; set => _exp = value; }
    public override void SetCurrentExp(float value) => _exp = value;
}

/// <summary>What an enemy lets others hear.</summary>
public class EnemySoundController : CharacterSoundController
{
    /// <summary>Against the hero's own steps, which lead.</summary>
    const float StepVolume = 0.5f;

    public string[] s_footStep = [], s_swing = [], s_shoot = [], s_land = [], s_talk = [];

    public void PlayStep() => PlayOneOf(s_footStep, StepVolume);
    /// <summary>A syllable of what it says.</summary>
    public void PlayTalk() => PlayOneOf(s_talk);
    /// <summary>Its shot is on its way.</summary>
    public void PlayShoot() => PlayOneOf(s_shoot);
    /// <summary>Its blow cuts the air.</summary>
    public void PlaySwing() => PlayOneOf(s_swing);
    /// <summary>It comes down on the ground.</summary>
    public void PlayLand() => PlayOneOf(s_land);
}

/// <summary>How much stronger one kind of enemy has become in a survival match.</summary>
public sealed class EnemySurvivalData
{
    public int id, level = 1, atk, def, hp, gold, exp;
    public bool isFirstSpawn;
    public int countTimeLevel, countTimeAtk, countTimeDef, countTimeHp, countTimeGold, countTimeExp, countTimeSpawn;
    public bool isSpecial;

    public EnemySurvivalData(int id) => this.id = id;

    /// <summary>Its growth alone.</summary>
    public EnemySurvivalData(EnemySurvivalData other) =>
        (id, level, atk, def, hp, gold, exp) = (other.id, other.level, other.atk, other.def, other.hp, other.gold, other.exp);
}

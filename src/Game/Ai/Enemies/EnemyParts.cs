using Krelo.Combat;
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>Level of an enemy, and the experience that it gives.</summary>
public sealed class EnemyLevel : CharacterLevel
{
    float _exp;

    public EnemyLevel(List<DataLevel> levels)
    {
        ListDataLevel = levels;
        LevelMin = 0;
        LevelMax = 100;
    }

    public override float ExpCurrent { get => _exp; set => _exp = value; }
    public override void SetCurrentExp(float value) => _exp = value;
}

/// <summary>Sounds of an enemy.</summary>
public class EnemySoundController : CharacterSoundController
{
    /// <summary>Volume of its footsteps, lower than those of the hero.</summary>
    const float StepVolume = 0.5f;

    public string[] s_footStep = [], s_swing = [], s_shoot = [], s_land = [], s_talk = [];

    public void PlayStep() => PlayOneOf(s_footStep, StepVolume);
    /// <summary>Plays one syllable of speech.</summary>
    public void PlayTalk() => PlayOneOf(s_talk);
    /// <summary>Plays the sound of firing a projectile.</summary>
    public void PlayShoot() => PlayOneOf(s_shoot);
    /// <summary>Plays the sound of a swing of its weapon.</summary>
    public void PlaySwing() => PlayOneOf(s_swing);
    /// <summary>Plays the sound of falling to the ground.</summary>
    public void PlayLand() => PlayOneOf(s_land);
}

/// <summary>Growth of one kind of enemy in a survival match.</summary>
public sealed class EnemySurvivalData
{
    public int id, level = 1, atk, def, hp, gold, exp;
    public bool isFirstSpawn;
    public int countTimeLevel, countTimeAtk, countTimeDef, countTimeHp, countTimeGold, countTimeExp, countTimeSpawn;
    public bool isSpecial;

    public EnemySurvivalData(int id) => this.id = id;

    /// <summary>Copies only the growth, without the counters.</summary>
    public EnemySurvivalData(EnemySurvivalData other)
    {
        id = other.id;
        level = other.level;
        atk = other.atk;
        def = other.def;
        hp = other.hp;
        gold = other.gold;
        exp = other.exp;
    }
}

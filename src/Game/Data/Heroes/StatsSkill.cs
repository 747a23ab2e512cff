/*
 * Keeps the tuning values of the heroes' skills that do not depend on skill level, one class per
 * skill. LoadData takes the first row of a table and hands it to Read, which each class with
 * columns of its own overrides. Classes with common columns share a base, and their overrides call
 * the base Read first. Values given in field initializers hold until a row is read; numbers
 * returned by get-only properties are fixed in code and no table changes them.
 */
using System.Numerics;

namespace Krelo.Data;

// Parameters that are the same at all levels of a skill: number of projectiles, durations, distances.

/// <summary>The parameters of one skill.</summary>
public abstract class StatsSkill
{
    /// <summary>Reads the first row of a table. Skills without parameters ignore it.</summary>
    public virtual void LoadData(TextAsset textAsset)
    {
        // An empty table matches nothing, so the present values stay. Rows after the first are
        // ignored.
        if (CSVReader.Read(textAsset) is [var row, ..]) Read(row);
    }

    /// <summary>
    /// Does nothing, so a skill without columns needs no override. An override must use the column
    /// names of its table exactly, and these often differ from the field names.
    /// </summary>
    private protected virtual void Read(CsvRow row) { }
}

/// <summary>Projectiles that fall on a row of positions in front of the hero.</summary>
public abstract class StatsSkillRain : StatsSkill
{
    /// <summary>
    /// Like the other fields of this class, it has no initial value of its own and is 0 until a row
    /// is read.
    /// </summary>
    public int _numberBullet;
    /// <summary>Number of positions.</summary>
    public int _skillArea;
    public float _posBulletRain;
    public float _distanceHero;
    public float _stepDistance;
    public float _timeFirstShoot;
    public float _timeStepShoot;

    public int NumberBullet { get => _numberBullet; set => _numberBullet = value; }
    public int SkillArea { get => _skillArea; set => _skillArea = value; }
    [PublicApi] public float PosBulletRain { get => _posBulletRain; set => _posBulletRain = value; }
    public float DistanceHero { get => _distanceHero; set => _distanceHero = value; }
    public float StepDistance { get => _stepDistance; set => _stepDistance = value; }
    public float TimeFirstShoot { get => _timeFirstShoot; set => _timeFirstShoot = value; }
    public float TimeStepShoot { get => _timeStepShoot; set => _timeStepShoot = value; }

    /// <summary>
    /// Fills the columns common to all rain skills. A subclass with more columns has to call this
    /// from its own override, or these fields stay 0.
    /// </summary>
    private protected override void Read(CsvRow row)
    {
        _numberBullet = row.Int("numberBullet");
        _skillArea = row.Int("skillArea");
        _posBulletRain = row.Float("posBulletRain");
        _distanceHero = row.Float("distanceHero");
        _stepDistance = row.Float("stepDistance");
        (_timeFirstShoot, _timeStepShoot) = (row.Float("timeFirstShoot"), row.Float("timeStepShoot"));
    }
}

/// <summary>
/// The three turns are a constant of the class and not a column, so changing them means changing
/// code. The same holds for the two classes below.
/// </summary>
public class StatsSkillArrowRain : StatsSkillRain { public int NumberTurn => 3; }
public class StatsSkillGodOfWind : StatsSkillRain { public int NumberTurn => 3; }
public class StatsSkillTyphoonBlow : StatsSkillRain { public int NumberTurn => 3; }

public class StatsSkillBigBang : StatsSkillRain
{
    public float _ratioSpeed;
    public float _durationSlow;

    public float RatioSpeed { get => _ratioSpeed; set => _ratioSpeed = value; }
    public float DurationSlow { get => _durationSlow; set => _durationSlow = value; }

    private protected override void Read(CsvRow row)
    {
        // Loads the shared rain columns from the same row. Without this call just the two slow
        // values would be set.
        base.Read(row);
        // The column "slow" feeds RatioSpeed, and "slowDuration" feeds DurationSlow.
        _ratioSpeed = row.Float("slow");
        _durationSlow = row.Float("slowDuration");
    }
}

public class StatsSkillBlackHole : StatsSkill
{
    public float speedPull;
    public float duration;
    /// <summary>
    /// Applies as long as no table is loaded; a row replaces it with the column "timeStep".
    /// </summary>
    public float timeCoolDownGiveDamage = 0.5f;
    /// <summary>Share of the hero's passive magic damage that is added to each hit.</summary>
    public float reduceDamage = 0.2f;

    private protected override void Read(CsvRow row)
    {
        speedPull = row.Float("speedPull");
        duration = row.Float("duration");
        timeCoolDownGiveDamage = row.Float("timeStep");
        reduceDamage = row.Float("reduceDamage");
    }
}

public class StatsSkillEarthSpirit : StatsSkill
{
    /// <summary>
    /// Stun time when no table has been read.
    /// </summary>
    public float timeStun = 3;

    private protected override void Read(CsvRow row) => timeStun = row.Float("timeStun");
}

public class StatsSkillFireSpirit : StatsSkill
{
    public float duration = 5;
    public float distance = 8;
    public float timeStep = 1;
    /// <summary>Share of the hero's passive magic damage that is added to each hit.</summary>
    public float reduceDamage = 0.1f;
    /// <summary>Shortest and longest delay between the shots at several targets, in seconds.</summary>
    public Vector2 deltaTime = new(0.03f, 0.07f);

    /// <summary>
    /// Replaces the four single numbers above. deltaTime has no column here, so it keeps its
    /// initial range of 0.03 to 0.07 whatever the table holds.
    /// </summary>
    private protected override void Read(CsvRow row)
    {
        duration = row.Float("duration");
        distance = row.Float("distance");
        timeStep = row.Float("timeStep");
        reduceDamage = row.Float("reduceDamage");
    }
}

public class StatsSkillWindSpirit : StatsSkill
{
    public float duration = 5;
    public float bonusMoveSpeed = 0.3f;
    public float timeBonusSpeed = 10;
    public float slow = 0.5f;
    public float timeCoolDownGiveDamage = 0.5f;
    /// <summary>Share of the hero's passive magic damage that is added to each hit.</summary>
    public float reduceDamage = 0.3f;

    /// <summary>
    /// Three columns are named unlike their fields: "bonusSpeed" sets bonusMoveSpeed, "timeBonus"
    /// sets timeBonusSpeed and "timeStep" sets timeCoolDownGiveDamage.
    /// </summary>
    private protected override void Read(CsvRow row)
    {
        duration = row.Float("duration");
        bonusMoveSpeed = row.Float("bonusSpeed");
        timeBonusSpeed = row.Float("timeBonus");
        slow = row.Float("slow");
        timeCoolDownGiveDamage = row.Float("timeStep");
        reduceDamage = row.Float("reduceDamage");
    }
}

public class StatsSkillFlameThrower : StatsSkill
{
    public float _time;
    public float _speed;

    /// <summary>
    /// The same value as _time, read from the column "time"; there is no separate duration.
    /// </summary>
    public float Duration { get => _time; set => _time = value; }
    public float Speed { get => _speed; set => _speed = value; }

    private protected override void Read(CsvRow row)
    {
        _time = row.Float("time");
        _speed = row.Float("speed");
    }
}

/// <summary>
/// Derives from the flamethrower's parameters to reuse its time and speed. A type test for
/// StatsSkillFlameThrower therefore matches this class too, so test for this one first where they
/// must be told apart.
/// </summary>
public class StatsSkillComboShoot : StatsSkillFlameThrower
{
    public int _numberBullet;

    public int NumberBullet { get => _numberBullet; set => _numberBullet = value; }

    private protected override void Read(CsvRow row)
    {
        // Sets time and speed, which would otherwise stay 0.
        base.Read(row);
        _numberBullet = row.Int("numberBullet");
    }
}

public class StatsSkillMegaBomb : StatsSkill
{
    public float _timeDelayToFindEnemy, _timeDelayToExplode, _timeMoveToCircle, _timeMoveToTarget, _circleSpeed;

    public float TimeDelayToFindEnemy { get => _timeDelayToFindEnemy; set => _timeDelayToFindEnemy = value; }
    public float TimeDelayToExplode { get => _timeDelayToExplode; set => _timeDelayToExplode = value; }
    public float TimeMoveToCircle { get => _timeMoveToCircle; set => _timeMoveToCircle = value; }
    public float TimeMoveToTarget { get => _timeMoveToTarget; set => _timeMoveToTarget = value; }
    public float CircleSpeed { get => _circleSpeed; set => _circleSpeed = value; }
    /// <summary>
    /// Fixed in code, while the timings and the circle speed come from the table.
    /// </summary>
    public int NumberBullet => 3;

    private protected override void Read(CsvRow row)
    {
        _timeDelayToFindEnemy = row.Float("timeDelayToFindEnemy");
        _timeDelayToExplode = row.Float("timeDelayToExplode");
        _timeMoveToCircle = row.Float("timeMoveToCircle");
        _timeMoveToTarget = row.Float("timeMoveToTarget");
        _circleSpeed = row.Float("circleSpeed");
    }
}

/// <summary>
/// Has no Read override, so loading a table leaves the knockback at 8; it changes through the
/// property or the field.
/// </summary>
public class StatsSkillChargeShot : StatsSkill
{
    /// <summary>Knockback speed, in units per second.</summary>
    public float _distacePushBack = 8;

    public float DistancePushBack { get => _distacePushBack; set => _distacePushBack = value; }
    public int NumberBullet => 1;
}

/// <summary>
/// Both counts are constants, so this skill has no state and a table has no effect on it.
/// </summary>
public class StatsSkillMultiShot : StatsSkill
{
    public int NumberTurn => 3;
    public int NumberBullet => 7;
}

/// <summary>
/// Both values are constants and are unaffected by LoadData.
/// </summary>
public class StatsSkillSlideCombo : StatsSkill
{
    public float RateLastShot => 0.75f;
    public float SlideDamage => 2;
}

/// <summary>
/// Like the two classes below, it has no parameters. LoadData may still be called on it: the table
/// is parsed and its first row goes to the empty base Read.
/// </summary>
public class StatsSkillChaos : StatsSkill;
public class StatsSkillUltraTechnology : StatsSkill;
public class StatsSkillVoidCreature : StatsSkill;

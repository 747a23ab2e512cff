using Krelo.Engine;

namespace Krelo.Data;

public enum SkillType { None, Active, Passive }

public enum TypeSkill { Buff, Debuff, Attack }

/// <summary>All skills: first those that all heroes share, then seven for each hero.</summary>
public enum SkillTypeName
{
    None, AddExpRecieve, AddGoldDrop, MagicArmor, LifeSteal, Defend, Health, MagicDamage, MoveSpeed, AttackSpeed, CriticalRate, Desolator,
    BoostBonus, SpikeArmor,
    BasicAttackNV1, SwordQuake, SlashHit, RollingBlade, DragonBreath, FireDragon, GodOfDestruction,
    BasicAttackNV2, HammerStorm, LightningArmor, LightningWeapon, RhythmOfTheGods, LightningGodsRampage, GodOfLightning,
    BasicAttackNV3, BigBang, ComboShoot, UltraTechnology, MegaBomb, Flamethrower, MachineWar,
    BasicAttackNV4, ArrowRain, ChargeShot, MultiShot, SlideCombo, TyphoonBlow, GodOfWind,
    BasicAttackNV5, FireSpirit, EarthSpirit, WindSpirit, BlackHole, Chaos, VoidCreature,
}

/// <summary>Texts, icon and level stats of a skill.</summary>
public partial class Skill
{
    public string _name = "";
    public int _id;
    public SkillTypeName _typeName;
    public string _description = "";
    public string _spriteName = "";
    public List<DataSkillLevel> _dataLevel = [];
    public SkillType _type;
    public StatType[]? _stats;

    public int Id { get => _id; set => _id = value; }
    public SkillTypeName TypeName { get => _typeName; set => _typeName = value; }
    public string SpriteName { get => _spriteName; set => _spriteName = value; }
    /// <summary>Icon of the skill's button in a match; the same drawing as <see cref="SpriteName"/>.</summary>
    public string Icon { get => _spriteName; set => _spriteName = value; }
    public SkillType Type { get => _type; set => _type = value; }
    public List<DataSkillLevel> DataLevel { get => _dataLevel; set => _dataLevel = value; }
    public StatType[] Stats { get => _stats ??= new StatType[Enum.GetValues<StatType>().Length]; set => _stats = value; }

    /// <summary>The id in text keys. The basic attacks of all heroes share their texts.</summary>
    int TextId => _id is 20 or 27 or 34 or 41 ? 0 : _id;

    public string Name
    {
        get => Localize.GetLocalizedString(UtilityGame.Format("skill_name_pre_{0}", TextId)) is { Length: > 0 } name ? name : _name;
        set => _name = value;
    }

    public string Description => Localize.GetLocalizedString(_description != "" ? _description : "skill_description_pre_" + TextId);
}

/// <summary>A skill that the player triggers, and how the hero performs it.</summary>
public class SkillActive : Skill
{
    /// <summary>Name of the skill's sound.</summary>
    public string _audio = "";
    /// <summary>Whether its hits knock enemies down.</summary>
    public bool _isFallAll;
    /// <summary>Whether it is a single animation clip, and not a sequence of start, loop and end.</summary>
    public bool _isAnimChar;
    public bool _isUseSpeed;
    /// <summary>Whether the hero leaves afterimages.</summary>
    public bool _isUseGhost;
    public bool _isAttackInAir;
    public Colour _ghostColor = Colour.White;
    /// <summary>Whether it only creates an object, which then acts without the hero.</summary>
    public bool _isUseObj;
    public int _objectId;
    public string _nameAnimChar = "";
    public string _nameAnimCharStart = "", _nameAnimCharLoop = "", _nameAnimCharEnd = "";
    public float _time;
    public float _speed;

    public string Audio { get => _audio; set => _audio = value; }
    public bool IsFallAll { get => _isFallAll; set => _isFallAll = value; }
    public bool IsAnimChar { get => _isAnimChar; set => _isAnimChar = value; }
    public bool IsUseSpeed { get => _isUseSpeed; set => _isUseSpeed = value; }
    public bool IsUseGhost { get => _isUseGhost; set => _isUseGhost = value; }
    public bool IsAttackInAir { get => _isAttackInAir; set => _isAttackInAir = value; }
    public Colour GhostColor { get => _ghostColor; set => _ghostColor = value; }
    public bool IsUseObj { get => _isUseObj; set => _isUseObj = value; }
    public int ObjectId { get => _objectId; set => _objectId = value; }
    public string NameAnimChar { get => _nameAnimChar; set => _nameAnimChar = value; }
    public string NameAnimCharStart { get => _nameAnimCharStart; set => _nameAnimCharStart = value; }
    public string NameAnimCharLoop { get => _nameAnimCharLoop; set => _nameAnimCharLoop = value; }
    public string NameAnimCharEnd { get => _nameAnimCharEnd; set => _nameAnimCharEnd = value; }
    public float Time { get => _time; set => _time = value; }
    public float Speed { get => _speed; set => _speed = value; }
}

/// <summary>A skill with a permanent effect.</summary>
public class SkillPassive : Skill;

/// <summary>The stats of a skill at one level.</summary>
public class DataSkillLevel
{
    /// <summary>Hero level, as displayed, that is required for the next skill level.</summary>
    public int nextlv;
    /// <summary>Bonuses to attack, defence and health, each as an absolute value and ("Per") as a share.</summary>
    public float Attack, AttackPer;
    public float Def, DefPer;
    public float Heath, HeathPer;
    public float attackSpeed;
    public float timeCoolDown;
    /// <summary>Strength of a passive effect, as an absolute value and as a share.</summary>
    public float enumPassive, enumPassivePer;
    /// <summary>Probability that a passive effect triggers.</summary>
    public float rateChange;
    public int duration;
    /// <summary>Maximum number of targets.</summary>
    public int targetAttack;
    /// <summary>Number of hits among which the damage is divided. 0 counts as 1.</summary>
    public float ratioDivisionDamage;

    public DataSkillLevel() { }

    public DataSkillLevel(int nextLv, float Attack, float AttackPer, float Def, float DefPer, float Heath, float HeathPer, float AttackSpeed,
        float countDown, float enumVal, float enumPer, float rateChange, int duration, float ratioDivisionDamage, int targetAttack)
    {
        nextlv = nextLv;
        this.Attack = Attack;
        this.AttackPer = AttackPer;
        this.Def = Def;
        this.DefPer = DefPer;
        this.Heath = Heath;
        this.HeathPer = HeathPer;
        attackSpeed = AttackSpeed;
        timeCoolDown = countDown;
        enumPassive = enumVal;
        enumPassivePer = enumPer;
        this.rateChange = rateChange;
        this.duration = duration;
        this.ratioDivisionDamage = ratioDivisionDamage;
        this.targetAttack = targetAttack;
    }

    public float RatioDivisionDamage => ratioDivisionDamage == 0 ? 1 : ratioDivisionDamage;
}

/// <summary>All skills by name.</summary>
public class SkillCollection
{
    public List<Skill> _listSkill = [];
    [NonSerialized] Dictionary<SkillTypeName, Skill>? _skillDict;

    public List<Skill> ListSkill => _listSkill;
    public Dictionary<SkillTypeName, Skill> SkillDict { get => _skillDict ?? InitSkillDict(_listSkill); set => _skillDict = value; }

    public Dictionary<SkillTypeName, Skill> InitSkillDict(List<Skill> listSkill)
    {
        _listSkill = listSkill;
        var map = new Dictionary<SkillTypeName, Skill>(listSkill.Count);
        foreach (var skill in listSkill) map.TryAdd(skill._typeName, skill);
        map.Remove(SkillTypeName.None);
        foreach (var type in Enum.GetValues<SkillTypeName>())
            if (type != SkillTypeName.None && !map.ContainsKey(type)) Log.Error($"No table has the skill {type}");
        return _skillDict = map;
    }

    public bool Contains(SkillTypeName type) => SkillDict.ContainsKey(type);

    public Skill GetSkill(SkillTypeName type)
    {
        if (SkillDict.TryGetValue(type, out var skill)) return skill;
        Log.Error($"No table has the skill {type}");
        return new();
    }

    public T? GetSkill<T>(SkillTypeName type) where T : Skill => GetSkill(type) as T;
}

/// <summary>A hero's skill tree.</summary>
public class SkillsConnection
{
    public List<SkillData> listSkills = [];
}

/// <summary>A node of a skill tree: its skill and its connections.</summary>
public class SkillData
{
    public string name = "";
    public SkillTypeName typeName;
    public int skillIndex;
    public int skillId;
    public TypeSkill type;
    public int[] connectSkillIndex = [];
    public int[] preConnectSkillIndex = [];
}

/*
 * Builds the stats of a hero in stages. LoadBaseStats creates the stat objects from level and
 * equipment and ends with LoadEffects, which creates the effects in their idle state.
 * LoadSkillPassive, LoadPowerUps and LoadPowerUpVideo then add bonuses to these objects, so they
 * fail on null fields if called earlier. LoadSkillPassive also has to precede LoadPowerUps,
 * because it sets bonusPercentOfBonusItem, by which the power-ups are scaled.
 */
using Krelo.Data;

namespace Krelo.Combat;

/// <summary>Stats of a hero, from level, equipment, passive skills, charms, and the dumplings (power-ups) for this match.</summary>
public sealed partial class StatPlayerController(PlayerController hero) : StatController
{
    readonly PlayerController _pController = hero;

    public AddGoldDrop addGoldDrop = null!;
    public AddExpRecieve addExpRecieve = null!;
    /// <summary>Heals the hero when he picks up gold; from a charm.</summary>
    public AddHealthGold addHealthGold = null!;
    public MagicArmor magicArmor = null!;
    /// <summary>From the passive skill; that of charms is <see cref="addMagicDamageAccessory"/>.</summary>
    public MagicDamage magicDamage = null!;
    public LifeSteal lifeSteal = null!;
    public ComboHit comboHit = null!;
    public PhilosopherStone philosopherStone = null!;
    public DoubleDash doubleDash = null!;
    /// <summary>
    /// PlayerHealth checks it whenever health is set. It compares the share rounded up to
    /// hundredths with 0.1: of 200 health, 19 counts as 0.10 and doesn't trigger it, 17 counts as
    /// 0.09 and does.
    /// </summary>
    public HealthInvincialTime healthInvincialTime = null!;
    public Desolator desolator = null!;
    public PlayerPhysicalResistance physicalResistance = null!;
    public SpikeArmor spikeArmor = null!;
    public AddStatOneTime oneTimeReduceDefensePlayerEnemy = null!, oneTimeReduceAttackPlayerEnemy = null!;
    public TimeAddStatStackCount ancientCrown = null!;
    /// <summary>
    /// These don't change this hero. Opponent.Weaken reads them from here and adds a copy to the
    /// stat of the opponent.
    /// </summary>
    public ReduceStatEnemyInit reduceAttackEnemyInit = null!, reduceDefenseEnemyInit = null!, reduceHealthEnemyInit = null!;
    public DropItem dropItem = null!;
    public DropGold dropGold = null!;
    public DropRateMaterial dropRateMaterial = null!;
    public TheLastBullet theLastBullet = null!;
    public AttackSpeedTime griffinFeather = null!;
    public OneTimeHealthToDamage excalibur = null!, brick = null!;
    /// <summary>Null unless the charm is worn.</summary>
    public DongSonDrum? dongSonDrum;
    public HolyGrail holyGrail = null!;
    public SnowFlower snowFlower = null!;
    public ReduceEnemyHealthLoopTime maskOfSevenSins = null!;
    public CursedDoll cursedDoll = null!;
    public PlayerReduceTimeHealthLoop playerReduceTimeHealthLoop = null!;
    public AddAllStatsStackCount maskOfGreed = null!, pandoraBox = null!;
    public MaskOfEnvy maskOfEnvy = null!;
    public MaskOfLust maskOfLust = null!;
    public TimeBleed katana = null!;
    public BlackAcid blackAcid = null!;
    public Summoner summoner = null!;
    public RateMultiMagicDamage rateMultiMagicDamage = null!;
    public MagicDamage addMagicDamageAccessory = null!;
    /// <summary>Share by which power-ups and potions are stronger.</summary>
    public float bonusPercentOfBonusItem;

    /// <summary>
    /// The cast holds because LoadBaseStats assigns a PlayerHealth; before that call the result is
    /// null.
    /// </summary>
    public PlayerHealth playerHealth => (PlayerHealth)health;

    public void LoadBaseStats(DataLevel dataLevel, EquipmentController equipmentController)
    {
        EquipmentDataLevel Row(EquipmentType type)
        {
            // A slot without an entry, or with a negative level, uses the row of level 0.
            int level = Math.Max(0, equipmentController.EquipmentDict.GetValueOrDefault(type));
            // A level without a row gives an empty one, so the sums below don't meet null.
            return ObjectDataManager.Instance.equipmentCollection.GetDataLevel(level) ?? new();
        }
        // Equipment is part of the base value, not a bonus: 100 from the level and 20 from the
        // weapon make a base of 120. Each slot adds to one stat only.
        physicalDamage = new PlayerPhysicalDamage(_pController, dataLevel.Attack + Row(EquipmentType.Weapon).Attack, 0);
        physicalDefense = new PlayerPhysicalDefense(_pController, dataLevel.Def + Row(EquipmentType.Armor).Defend, 0);
        // Current health starts at 0 and isn't filled here; SetFullHp does that. In a duel the
        // constructor also schedules the reduction by the opponent's charm, after Opponent.Delay.
        health = new PlayerHealth(_pController, dataLevel.HpMax + Row(EquipmentType.Ring).Hp, 0);
        critical = new Critical(dataLevel.Crit + Row(EquipmentType.Amulet).Critical, 0);
        moveSpeed = new(dataLevel.Speed, 0);
        attackSpeed = new(dataLevel.SpeedAttack, 0);
        criticalRate = new(dataLevel.CritRate);
        physicalResistance = new();
        critResistance = new();
        magicResistance = new(dataLevel.reduceMagic);
        // The factors of the match are copied now, so a later change in Battle doesn't reach these
        // objects.
        addGoldDrop = new(Battle.Instance.ratioGold);
        // With a factor of 1.5 and a bonus share of 0.1, 100 experience gives 150 - 100 + 15 = 65
        // in addition.
        addExpRecieve = new(Battle.Instance.ratioExp);
        // Health may change before this has run: PlayerHealth tolerates that healthInvincialTime
        // is still null.
        LoadEffects();
    }

    /// <summary>Creates all effects. They do nothing until a skill or a charm enables them.</summary>
    void LoadEffects()
    {
        var hero = _pController;
        addHealthGold = new(hero);
        dodgeAttack = new(hero);
        blockDamage = new(hero);
        // The counter lives on the hero's scene object and may be left from earlier stats, hence
        // the Reset.
        comboHit = hero.Object.GetOrAdd<ComboHit>().Reset();
        magicArmor = new();
        magicDamage = new();
        philosopherStone = new(hero);
        doubleDash = new(hero);
        healthInvincialTime = new(hero, 0, 0);
        desolator = new();
        lifeSteal = new();
        spikeArmor = new();
        ancientCrown = new();
        reduceAttackEnemyInit = new();
        reduceDefenseEnemyInit = new();
        reduceHealthEnemyInit = new();
        (oneTimeReduceDefensePlayerEnemy, oneTimeReduceAttackPlayerEnemy) = (new(), new());
        dropItem = new(hero);
        dropGold = new();
        dropRateMaterial = new();
        theLastBullet = new();
        griffinFeather = new(hero);
        excalibur = new();
        brick = new();
        // Also kept on the scene object, so it is reset, emptied and disabled below. Otherwise a
        // charm that is no longer worn could stay enabled.
        gungnir = hero.Object.GetOrAdd<Gungnir>();
        // It has two roles: its Time and Multiplier are settings for the opponent's loop, and its
        // own loop hurts this hero by the opponent's settings. It ends once the hero's stat holds
        // another instance.
        hpToDamageLoop = new PlayerHpToDamageLoop(hero);
        gungnir.Reset();
        gungnir.Damage = 0;
        gungnir.Enable = false;
        holyGrail = new(hero);
        snowFlower = new();
        // A running loop of this kind stops only when the hero's stat is another object than at
        // its start. Rebuilding therefore needs a new StatPlayerController; a second LoadBaseStats
        // on the same one would leave old loops active.
        maskOfSevenSins = new(hero);
        cursedDoll = new(hero);
        playerReduceTimeHealthLoop = new(hero);
        maskOfGreed = new(hero);
        pandoraBox = new(hero);
        maskOfEnvy = new(hero);
        maskOfLust = new(hero);
        katana = new();
        blackAcid = new(hero);
        summoner = new(hero);
        addMagicDamageAccessory = new();
        rateMultiMagicDamage = new();
    }

    // ---- passive skills

    public void LoadSkillPassive()
    {
        // Cleared first, since only a BoostBonus skill assigns it.
        bonusPercentOfBonusItem = 0;
        foreach (var skill in _pController.skillController.ListSkillPassive)
        {
            var row = skill.DataLevel;
            physicalDamage.AddBonus(new(row.Attack, row.AttackPer));
            physicalDefense.AddBonus(new(row.Def, row.DefPer));
            // PlayerHealth adds an increase of the maximum to the current health of a living hero
            // too.
            health.AddBonus(new(row.Heath, row.HeathPer));
            attackSpeed.AddBonus(new(0, row.attackSpeed));
            // Comes on top of the general bonuses above; a type without a case there gets just
            // those.
            SetPassSkillType(skill.TypeName, row);
        }
    }

    void SetPassSkillType(SkillTypeName typeSkill, DataSkillLevel row)
    {
        var bonus = new Bonus(row.enumPassive, row.enumPassivePer);
        // The rate is overwritten while the bonus adds up.
        void Chance(ChanceAttribute effect)
        {
            effect.Rate = row.rateChange;
            effect.AddBonus(bonus);
        }
        switch (typeSkill)
        {
            case SkillTypeName.AddExpRecieve: addExpRecieve.AddBonus(bonus); break;
            case SkillTypeName.AddGoldDrop: addGoldDrop.AddBonus(bonus); break;
            case SkillTypeName.MagicArmor: Chance(magicArmor); break;
            case SkillTypeName.LifeSteal: Chance(lifeSteal); break;
            case SkillTypeName.MagicDamage: Chance(magicDamage); break;
            case SkillTypeName.MoveSpeed: moveSpeed.AddBonus(bonus); break;
            // Only the flat part counts here; the share of the row is left out.
            case SkillTypeName.CriticalRate: criticalRate.AddBonus(new(row.enumPassive, 0)); break;
            case SkillTypeName.Desolator: Chance(desolator); break;
            // Assigned, not added: with several such skills the last one wins.
            case SkillTypeName.BoostBonus: bonusPercentOfBonusItem = row.enumPassivePer; break;
            case SkillTypeName.SpikeArmor: Chance(spikeArmor); break;
        }
    }

    // ---- dumplings (power-ups)

    public void LoadPowerUps()
    {
        // Null means that there are no power-ups to apply.
        if (Battle.Instance.dataPowerUp is not { } bought) return;
        var row = ObjectDataManager.Instance.GetDataPowerUp(Battle.Instance.GetLevelMap);
        // A power-up of 0.2 with a boost of 0.5 gives a share of 0.2 * 1.5 = 0.3.
        Bonus More(float percent) => new(0, percent * (1 + bonusPercentOfBonusItem));
        // An id that occurs twice is applied twice; an unknown one is logged and the rest still
        // apply.
        foreach (int id in bought)
            switch (id)
            {
                case 0: physicalDamage.AddBonus(More(row.percentDamage)); break;
                case 1: health.AddBonus(More(row.percentHP)); break;
                case 2: attackSpeed.AddBonus(More(row.percentSpeed)); break;
                case 3: physicalDefense.AddBonus(More(row.percentDef)); break;
                default: Log.Info("ReloadUpdatePowerInGamePlay failed: " + id); break;
            }
    }

    public void LoadPowerUpVideo()
    {
        if (!Battle.Instance.isPowerUpVideo) return;
        // The same share for three stats, without the boost of bonusPercentOfBonusItem; attack
        // speed gets nothing.
        physicalDamage.AddBonus(new(0, UtilityGame.POWER_UP_VIDEO));
        health.AddBonus(new(0, UtilityGame.POWER_UP_VIDEO));
        physicalDefense.AddBonus(new(0, UtilityGame.POWER_UP_VIDEO));
    }
}

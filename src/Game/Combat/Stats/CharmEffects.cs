/*
 * Turns the properties of worn charms into changes of a hero's stats. Apply looks up the
 * property's type in a table of handlers and runs the one it finds on a WornProperty, which
 * bundles the hero, the stats and the three numbers. Handlers pass bonuses to attributes, or fill
 * in and start effect objects that hang on the same StatPlayerController. Some of these objects
 * are set up by two or more properties, such as a rate in one entry and a bonus in another, so
 * their entries write to shared state. The small methods at the end hold the longer or shared
 * steps.
 */
using Krelo.Data;

namespace Krelo.Combat;

/// <summary>What each property of a charm does to its wearer. A property has a flat value, a share, and a third number whose meaning depends on the
/// property.</summary>
static class CharmEffects
{
    /// <summary>
    /// Compared with Hero.id in HitFactor, which scales the Gungnir damage and the Excalibur rate.
    /// </summary>
    const int Murex = 4;

    /// <summary>One property of a charm that a hero wears.</summary>
    internal readonly record struct WornProperty(StatPlayerController Set, PlayerController Hero,
        CharmIndicator Indicator, int Level, float Flat, float Share, float Custom)
    {
        /// <summary>
        /// The flat value goes first and the share second. CritRate builds its own bonus,
        /// new(Share, 0), because a critical rate is itself a probability: a share of 0.05 has to
        /// go in as the plain amount 0.05, just as CriticalRate passes in its starting rate.
        /// </summary>
        public Bonus Bonus => new(Flat, Share);
        /// <summary>The bonus with its sign reversed, for stats that the charm lowers.</summary>
        public Bonus NegativeBonus => new(-Flat, -Share);
        /// <summary>
        /// Drops the fraction, so 2.7 gives 2.
        /// </summary>
        public int TruncatedCustom => (int)Custom;
        /// <summary>
        /// Rounds to the nearest whole number, and halves to the even neighbour: 2.7 gives 3, 2.5
        /// gives 2 and 3.5 gives 4. A float that lies just under its number, such as 2.9999, still
        /// gives 3 here but 2 in TruncatedCustom.
        /// </summary>
        public int RoundedCustom => (int)MathF.Round(Custom);
        /// <summary>
        /// The cast throws if the set holds another kind of damage. Handlers need the hero's own
        /// type because it alone has the slots for the combo, the last bullet and the stone.
        /// </summary>
        public PlayerPhysicalDamage Damage => (PlayerPhysicalDamage)Set.physicalDamage;
        public PlayerHealth Health => Set.playerHealth;
        /// <summary>Factor on effects that occur with each hit: Murex hits too often for the full effect.</summary>
        public float HitFactor => Hero.id == Murex ? 0.25f : 1;
    }

    /// <summary>
    /// No handler captures anything, so one table serves all heroes. The entries use the indexer: a
    /// type listed twice would silently keep the later handler. When two charms bring the same
    /// type, the handler decides what remains. CritDamage passes both bonuses to the same
    /// attribute, BrickRate keeps the rate applied last, and AddHealthAttack puts a new object in
    /// place before it adds its bonus.
    /// </summary>
    internal static readonly Dictionary<StatType, Action<WornProperty>> all = new()
    {
        // ---- permanent bonuses
        [StatType.Health] = w => w.Set.health.AddBonus(w.Bonus),
        [StatType.PhysicalDamage] = w => w.Set.physicalDamage.AddBonus(w.Bonus),
        [StatType.AttackSpeed] = w => w.Set.attackSpeed.AddBonus(w.Bonus),
        [StatType.MoveSpeed] = w => w.Set.moveSpeed.AddBonus(w.Bonus),
        [StatType.PhysicalDefense] = w => w.Set.physicalDefense.AddBonus(w.Bonus),
        [StatType.CritRate] = w => w.Set.criticalRate.AddBonus(new(w.Share, 0)),
        [StatType.CritDamage] = w => w.Set.critical.AddBonus(w.Bonus),
        [StatType.MagicResistance] = w => w.Set.magicResistance.AddBonus(w.Bonus),
        [StatType.PhysicalResistance] = w => w.Set.physicalResistance.AddBonus(w.Bonus),
        [StatType.RangerResistance] = w => w.Set.physicalResistance.SetRangerResistance(w.Bonus),
        [StatType.CritResistance] = w => w.Set.critResistance.AddBonus(w.Bonus),
        [StatType.AddGoldDrop] = w => w.Set.addGoldDrop.AddBonus(w.Bonus),
        [StatType.AddExpReceive] = w => w.Set.addExpRecieve.AddBonus(w.Bonus),
        [StatType.AddHealthGold] = w => w.Set.addHealthGold.AddBonus(w.Bonus),
        [StatType.Desolator] = w => w.Set.desolator.AddBonus(w.Bonus),
        [StatType.LifeSteal] = w => w.Set.lifeSteal.AddBonus(w.Bonus),
        [StatType.NotInfluentedWeather] = w => w.Hero.isInfluencedByEnvironment = false,

        // ---- periodic effects
        [StatType.AddHealthLoopTime] = w => w.Health.Set_AddHealthLoopTime(w.Custom, w.Bonus, w.Indicator),
        [StatType.MaskOfSevenSins] = w => Loop(w.Set.maskOfSevenSins, w),
        [StatType.CursedDoll] = w => Loop(w.Set.cursedDoll, w),
        [StatType.PlayerReduceTimeHealthLoop] = w => Loop(w.Set.playerReduceTimeHealthLoop, w),
        [StatType.BlackAcid] = w => { w.Set.blackAcid.indicator = w.Indicator; w.Set.blackAcid.Init(w.Custom, w.Flat); w.Set.blackAcid.Run(); },
        [StatType.HealthToDamageLoop] = w => { w.Set.hpToDamageLoop!.AddBonus(w.Bonus); w.Set.hpToDamageLoop.Time = w.Custom; },
        [StatType.DropBonusItem] = w => { w.Set.dropItem.Time = w.Flat; w.Set.dropItem.indicator = w.Indicator; w.Set.dropItem.Run(); },
        [StatType.Summoner] = w => { w.Set.summoner.Init(w.Level, w.Custom, w.Flat); w.Set.summoner.indicator = w.Indicator; w.Set.summoner.Run(); },
        [StatType.DongSonDrum] = AttachDrum,
        [StatType.HolyGrail] = w => { w.Set.holyGrail.indicator = w.Indicator; w.Set.holyGrail.Run(5, w.RoundedCustom, w.Flat, w.Share); },

        // ---- effects of hits dealt
        [StatType.AddHealthAttack] = w => (w.Health.ValueWhenAttack = new()).AddBonus(w.Bonus),
        [StatType.ComboHit] = w => { w.Set.comboHit.Percent = w.Share; w.Damage.comboHit = w.Set.comboHit; },
        [StatType.PhysicalDamageStackPlayerEnemy] = w => w.Set.physicalDamage.AddBonus(new StackBonusPlayerEnemy(w.RoundedCustom, w.Flat, w.Share)),
        [StatType.PhysicalDefenseStackPlayerEnemy] = w => w.Set.physicalDefense.AddBonus(new StackBonusPlayerEnemy(w.RoundedCustom, w.Flat, w.Share)),
        [StatType.HealthStackPlayerEnemy] = w => w.Set.health.AddBonus(new StackBonusPlayerEnemy(w.RoundedCustom, w.Flat, w.Share)),
        [StatType.OneTimeReduceDefensePlayerEnemy] = w => Prepare(w.Set.oneTimeReduceDefensePlayerEnemy, w),
        [StatType.OneTimeReduceAttackPlayerEnemy] = w => Prepare(w.Set.oneTimeReduceAttackPlayerEnemy, w),
        [StatType.MaskOfGreed] = w => StackStats(w.Set.maskOfGreed, w),
        [StatType.PandoraBox] = w => StackStats(w.Set.pandoraBox, w),
        [StatType.Katana] = w => { w.Set.katana.indicator = w.Indicator; w.Set.katana.SetBleed(w.Custom, w.Flat); },
        [StatType.Gungnir] = w => { var spear = w.Set.gungnir!; spear.indicator = w.Indicator; spear.Damage = (spear.Damage + w.Flat) * w.HitFactor; },
        [StatType.ExcaliburRate] = w => { w.Set.excalibur.Rate = w.Share * w.HitFactor; w.Set.excalibur.indicator = w.Indicator; },
        [StatType.ExcaliburHealthToDamage] = w => w.Set.excalibur.AddBonus(w.Bonus),
        [StatType.BrickRate] = w => { w.Set.brick.Rate = w.Share; w.Set.brick.indicator = w.Indicator; },
        [StatType.BrickHealthToDamage] = w => w.Set.brick.AddBonus(w.Bonus),
        [StatType.EnvyTimeReduceAttackEnemy] = w => EnableEnvy(w).SetTimeReduceAttack(w.Custom, -w.Flat, -w.Share),
        [StatType.EnvyTimeReduceDefenseEnemy] = w => EnableEnvy(w).SetTimeReduceDefense(w.Custom, -w.Flat, -w.Share),
        [StatType.EnvyTimeReduceHealthEnemy] = w => EnableEnvy(w).SetTimeReduceHealth(w.Custom, -w.Flat, -w.Share),
        [StatType.EnvyTimeAddAttackPlayer] = w => EnableEnvy(w).SetTimeAddAttack(w.Custom, w.Flat, w.Share),
        [StatType.EnvyTimeAddDefensePlayer] = w => EnableEnvy(w).SetTimeAddDefense(w.Custom, w.Flat, w.Share),
        [StatType.EnvyTimeAddHealthPlayer] = w => EnableEnvy(w).SetTimeAddHealth(w.Custom, w.Flat, w.Share),
        [StatType.LustTimeReduceDefenseEnemy] = w => { w.Set.maskOfLust.indicator = w.Indicator; w.Set.maskOfLust.SetTimeReduceDefense(w.Custom, w.Flat, w.Share); },
        [StatType.LustTimeAddAttackPlayer] = w => { w.Set.maskOfLust.indicator = w.Indicator; w.Set.maskOfLust.SetTimeAddAttack(w.Custom, w.Flat, w.Share); },
        [StatType.CriticalRateStackCount] = w => w.Set.criticalRate.AddBonus(w.Set.criticalRate.countDownStack = new(1000, w.Share, 0)),
        [StatType.GriffinFeather] = w =>
            { w.Set.griffinFeather.AddBonus(w.Bonus); w.Set.griffinFeather.Rate = w.Custom; w.Set.griffinFeather.indicator = w.Indicator; },
        [StatType.TheLastBullet] = w =>
        {
            w.Set.theLastBullet.AddBonus(w.Bonus);
            // The number of shots per stronger shot, so 2.6 becomes 3. The setter also enables the
            // effect.
            w.Set.theLastBullet.BulletGetDamage = w.RoundedCustom;
            w.Set.theLastBullet.indicator = w.Indicator;
            // Hooks the counter into the hero's damage. PlayerPhysicalDamage.GetFinal consults it
            // only through this slot, so without this line the bonus and the count would leave
            // that damage unchanged.
            w.Damage.damageSuper = w.Set.theLastBullet;
        },
        [StatType.DropGold] = w => { w.Set.dropGold.Delta = w.TruncatedCustom; w.Set.dropGold.AddBonus(w.Bonus); },
        [StatType.DropRateNoel] = w => w.Set.dropRateMaterial.Rate = w.Share / 10,
        [StatType.AddHealthKilledEnemy] = w => (w.Health.ValueWhenKillEnemy = new()).AddBonus(w.Bonus),

        // ---- effects of hits taken
        [StatType.AddHealthBeAttacked] = w => (w.Health.ValueWhenBeAttacked = new()).AddBonus(w.Bonus),
        [StatType.DodgeAttack] = w =>
            { w.Set.dodgeAttack.AddBonus(w.Bonus); w.Set.dodgeAttack.Rate = w.Custom; w.Set.dodgeAttack.indicator = w.Indicator; },
        [StatType.DodgeAttackLoopTime] = w => w.Set.dodgeAttack.SetDodgeAttackLoopTime(w.Flat),
        [StatType.BlockDamage] = w =>
        {
            w.Set.blockDamage.AddBonus(w.Bonus);
            w.Set.blockDamage.Rate = w.Custom;
            w.Set.blockDamage.indicator = w.Indicator;
            // Attaches the visible shield and keeps it in arvilas. If there is no such object,
            // arvilas becomes null and a block still reduces the damage, only without the picture
            // and the sound.
            w.Set.blockDamage.Run();
        },
        [StatType.SpikeArmor] = w =>
            { w.Set.spikeArmor.Rate = w.Custom; w.Set.spikeArmor.indicator = w.Indicator; w.Set.spikeArmor.AddBonus(w.Bonus); },
        [StatType.AncientCrown] = w => { w.Set.ancientCrown.MaxStack = w.TruncatedCustom; Prepare(w.Set.ancientCrown, w); },
        [StatType.ReduceAttackSpeedEnemyTime] = w => { w.Set.snowFlower.indicator = w.Indicator; w.Set.snowFlower.SetReduceAttackSpeed(w.Custom, w.NegativeBonus); },
        [StatType.ReduceMoveSpeedEnemyTime] = w => { w.Set.snowFlower.indicator = w.Indicator; w.Set.snowFlower.SetReduceMoveSpeed(w.Custom, w.NegativeBonus); },

        // ---- effects at low health
        [StatType.PhilosopherStone] = w => { w.Set.philosopherStone.PercentHpToDamage = w.Custom; w.Set.philosopherStone.AddBonus(w.Bonus); w.Damage.philosopherStone = w.Set.philosopherStone; },
        [StatType.RebornPhilosopherStone] = w =>
        {
            // Reborn refuses while this is 0 or less, so the PhilosopherStone property by itself
            // raises damage but gives no second life.
            w.Set.philosopherStone.PercentRebornHp = w.Share;
            // The stone shows its icon only in PlayEffect, which Reborn calls. That is why the
            // indicator is set here and not in the entry for the damage.
            w.Set.philosopherStone.indicator = w.Indicator;
        },
        [StatType.HealthInvincialTime] = w =>
        {
            w.Set.healthInvincialTime.Time = w.Flat;
            w.Set.healthInvincialTime.indicator = w.Indicator;
        },
        [StatType.AddDamageInvincialTime] = w =>
        {
            w.Set.healthInvincialTime.addDamage = w.Bonus;
            // C# distinguishes case: this is the member time, while the entry above sets Time from
            // its flat value.
            w.Set.healthInvincialTime.time = w.Custom;
        },

        // ---- weaker enemies, stronger skills
        [StatType.ReduceAttackEnemyInit] = w => w.Set.reduceAttackEnemyInit.AddBonus(w.NegativeBonus),
        [StatType.ReduceDefenseEnemyInit] = w => w.Set.reduceDefenseEnemyInit.AddBonus(w.NegativeBonus),
        [StatType.ReduceHealthEnemyInit] = w => w.Set.reduceHealthEnemyInit.AddBonus(w.NegativeBonus),
        [StatType.DoubleDash] = w => { w.Set.doubleDash.Time = w.Flat; w.Set.doubleDash.indicator = w.Indicator; },
        [StatType.AddDamageMagic] = w => { w.Set.addMagicDamageAccessory.AddBonus(w.Bonus); w.Set.addMagicDamageAccessory.Rate = 1; },
        [StatType.RateMultiMagicDamage] = w =>
        {
            // Sets only the rate. The multiplier arrives with the MultiMagicDamage property, which
            // writes to the same object.
            w.Set.rateMultiMagicDamage.Rate = w.Share;
            w.Set.rateMultiMagicDamage.indicator = w.Indicator;
        },
        [StatType.MultiMagicDamage] = w => w.Set.rateMultiMagicDamage.Multiplier = w.Flat,
    };

    /// <summary>Applies a property to the hero. Properties without an effect on heroes are ignored.</summary>
    public static void Apply(StatType type, in WornProperty property)
    {
        // Action takes its argument by value, so the handler works on a copy of the struct. Its
        // changes still last, because they go to the objects that the struct refers to.
        if (all.TryGetValue(type, out var effect)) effect(property);
    }

    /// <summary>
    /// Shared by the periodic effects that take the bonus as their amount and the third number as
    /// their time.
    /// </summary>
    static void Loop(TimeHealthUnit loop, in WornProperty w)
    {
        loop.AddBonus(w.Bonus);
        loop.Time = w.Custom;
        loop.indicator = w.Indicator;
        // Comes last, so that the loop starts with its bonus, time and indicator in place.
        loop.Run();
    }

    /// <summary>
    /// For effects that lower a stat. Charm data holds positive numbers for them, and the sign is
    /// turned here: a flat value of 5 and a share of 0.1 arrive as -5 and -0.1. Callers must pass
    /// the values as they are, or they would be reversed twice.
    /// </summary>
    static void Prepare(AddStatOneTime effect, in WornProperty w)
    {
        effect.indicator = w.Indicator;
        effect.SetBonus(-w.Flat, -w.Share);
    }

    /// <summary>
    /// Hands over the numbers unchanged in sign, since these stacks raise stats. The third number
    /// is cut to a whole one, and the indicator is set before Run so that it is there from the
    /// start.
    /// </summary>
    static void StackStats(AddAllStatsStackCount effect, in WornProperty w)
    {
        effect.indicator = w.Indicator;
        effect.Run(w.Flat, w.Share, w.TruncatedCustom);
    }

    /// <summary>
    /// Sets the indicator and returns the mask, so that an entry can chain the one setter it needs.
    /// It turns no sign: the entries that reduce a stat of the enemy negate their values
    /// themselves.
    /// </summary>
    static MaskOfEnvy EnableEnvy(in WornProperty w)
    {
        w.Set.maskOfEnvy.indicator = w.Indicator;
        return w.Set.maskOfEnvy;
    }

    /// <summary>
    /// Takes the property by value, unlike the other helpers, because the table uses this method
    /// directly as an Action, and a method with an in parameter doesn't convert to that.
    /// </summary>
    static void AttachDrum(WornProperty w)
    {
        // Leaves before anything is stored if the charm has no visible object or the object has no
        // drum component. The stats then keep whatever dongSonDrum they had.
        if (Charm.Attach("Special/Dong Son Drums", w.Hero)?.Get<DongSonDrum>() is not { } drum)
            return;
        // Has to follow Attach, which resets the position of the object.
        drum.Object.Position = new(0, -1.3f);
        drum.indicator = w.Indicator;
        w.Set.dongSonDrum = drum;
        // Passes on the hero, the bonus and the third number before Run starts the drum.
        drum.Init(w.Hero, w.Bonus, w.Custom);
        drum.Run();
    }
}

/*
 * Plays short matches with and without single charm stats and compares what changes with a table
 * of expected changes. The test derives the needed combinations from the table, plays them in
 * parallel, each in a Fight of its own, and reports the deviations together at the end. A Fight
 * writes the wanted values into the charm tables, enters a match and then runs its measuring
 * methods, which store numbers by name in Results. Their order matters, because they share one
 * hero and one sturdy enemy, and the last of them kills the hero.
 */
using System.Collections.Concurrent;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Tests.Modes;

namespace Krelo.Tests.Heroes;

/// <summary>Checks what each stat of charms changes in a match, and by how much.</summary>
public class StatEffectTests
{
    /// <summary>What a charm with one stat changes.</summary>
    /// <param name="Measure">The name of a measurement in <see cref="Fight.Results"/>.</param>
    /// <param name="Change">Relative change of the measurement: 0.3 is 30 % more. If it is 0 without the charm, the amount itself.</param>
    /// <param name="Custom">The stat's additional number, such as a duration, a count or a probability.</param>
    /// <param name="With">Another stat that this one needs. The fight without the charm has it, too.</param>
    sealed record Effect(StatType Stat, float Value, string Measure, float Change, float Custom = 0, StatType With = StatType.None);

    /// <summary>
    /// A row both sets up the charm (Value, Custom) and judges it (Measure, Change). Amounts follow
    /// from the numbers in Play: the hero has 100,000 health and starts a health measurement with
    /// half of it. Losing 0.01 of it each second during 6 seconds of attacks gives -6000, whereas
    /// gaining 0.1 each second ends at 50,000, when he is full. The enemy has 1,000,000, so 0.01
    /// each second for 5 seconds gives -50,000.
    /// </summary>
    static readonly Effect[] effects =
    [
        new(StatType.Health, 0.3f, "maximum health", 0.3f),
        new(StatType.PhysicalDamage, 0.3f, "damage by attacks", 0.33f),
        new(StatType.AttackSpeed, 0.3f, "damage by attacks", 0.25f),
        new(StatType.MoveSpeed, 0.3f, "walk against the wind", 0.3f),
        new(StatType.NotInfluentedWeather, 1, "walk against the wind", 1),
        new(StatType.DoubleDash, 1, "two dashes", 1),
        new(StatType.CritRate, 1, "damage by attacks", 0.75f),
        new(StatType.CriticalRateStackCount, 1, "damage by attacks", 0.4f),
        new(StatType.CritDamage, 0.5f, "damage by attacks", 0.5f, With: StatType.CritRate),
        new(StatType.Desolator, 0.3f, "damage by attacks", 0.33f),
        new(StatType.ComboHit, 0.1f, "damage by attacks", 0.8f),
        new(StatType.GriffinFeather, 0.3f, "damage by attacks", 0.35f, 1),
        new(StatType.TheLastBullet, 3, "damage by attacks", 1.2f, 2),
        new(StatType.AddDamageMagic, 0.3f, "damage by a skill", 2.9f),
        new(StatType.RateMultiMagicDamage, 1, "damage by a skill", 2, With: StatType.MultiMagicDamage),
        new(StatType.MultiMagicDamage, 3, "damage by a skill", 2, With: StatType.RateMultiMagicDamage),

        // ---- hits that the hero takes
        new(StatType.PhysicalDefense, 1, "hit taken", -0.25f),
        new(StatType.PhysicalResistance, 0.3f, "hit taken", -0.3f),
        new(StatType.MagicResistance, 0.3f, "skill taken", -0.3f),
        new(StatType.RangerResistance, 0.3f, "shot taken", -0.3f),
        new(StatType.CritResistance, 0.3f, "critical hit taken", -0.3f),
        new(StatType.DodgeAttack, 0.3f, "hit taken", -0.3f, 1),
        new(StatType.DodgeAttackLoopTime, 0.5f, "hits taken while waiting", -1),
        new(StatType.BlockDamage, 1, "hit taken", -0.25f, 1),
        new(StatType.AddHealthBeAttacked, 0.001f, "hit taken", -0.13f),
        new(StatType.SpikeArmor, 0.5f, "attacker's health", -1000, 1),
        new(StatType.AncientCrown, 0.1f, "further hit taken", -0.38f, 3),
        new(StatType.ReduceAttackSpeedEnemyTime, 0.3f, "attacker's speed", -0.3f, 2),
        new(StatType.ReduceMoveSpeedEnemyTime, 0.3f, "attacker's walk", -0.3f, 2),

        // ---- weaker enemies
        new(StatType.ReduceAttackEnemyInit, 0.3f, "hit taken", -0.38f),
        new(StatType.ReduceHealthEnemyInit, 0.3f, "enemy's health", 0),                // only the rival of a duel
        new(StatType.OneTimeReduceAttackPlayerEnemy, 0.3f, "hit taken after attacks", -0.38f),
        new(StatType.OneTimeReduceDefensePlayerEnemy, 1, "damage by attacks", 0.1f),
        new(StatType.EnvyTimeReduceAttackEnemy, 0.3f, "hit taken after attacks", -0.38f, 9),
        new(StatType.EnvyTimeReduceDefenseEnemy, 1, "damage by attacks", 0.1f, 9),
        new(StatType.EnvyTimeReduceHealthEnemy, 0.3f, "enemy's health", -0.3f, 9),
        new(StatType.LustTimeReduceDefenseEnemy, -1, "damage by attacks", 0.1f, 9),

        // ---- stats that grow in a fight
        new(StatType.EnvyTimeAddAttackPlayer, 0.3f, "damage by attacks", 0.29f, 9),
        new(StatType.EnvyTimeAddDefensePlayer, 1, "hit taken after attacks", -0.25f, 9),
        new(StatType.EnvyTimeAddHealthPlayer, 0.3f, "health during attacks", 30_000, 9),
        new(StatType.LustTimeAddAttackPlayer, 0.3f, "damage by attacks", 0.29f, 9),
        new(StatType.PhysicalDamageStackPlayerEnemy, 0.1f, "damage by attacks", 0.24f, 3),
        new(StatType.PhysicalDefenseStackPlayerEnemy, 0.3f, "hit taken after attacks", -0.23f, 3),
        new(StatType.HealthStackPlayerEnemy, 0.1f, "health during attacks", 30_000, 3),
        new(StatType.MaskOfGreed, 0.1f, "damage by attacks", 0.24f, 3),
        new(StatType.PandoraBox, 0.1f, "damage by attacks", 0.24f, 3),
        new(StatType.HolyGrail, 0.1f, "damage at low health", 0.3f, 3),

        // ---- additional losses of enemies
        new(StatType.MaskOfSevenSins, 0.01f, "health of an enemy nearby", -50_000, 1),
        new(StatType.CursedDoll, 0.01f, "health of an enemy nearby", -50_000, 1),
        new(StatType.BlackAcid, 1000, "health of an enemy nearby", -5000, 3),
        new(StatType.DongSonDrum, 0.5f, "damage by attacks", 0.2f, 1),
        new(StatType.Gungnir, 500, "health of an enemy nearby", -37_500),
        new(StatType.Katana, 1000, "damage by attacks", 0.21f, 3),
        new(StatType.ExcaliburRate, 1, "damage by attacks", 5.5f, With: StatType.ExcaliburHealthToDamage),
        new(StatType.ExcaliburHealthToDamage, 0.01f, "damage by attacks", 5.5f, With: StatType.ExcaliburRate),
        new(StatType.Summoner, 1, "helpers", 2, 1),

        // ---- healing and its price
        new(StatType.AddHealthLoopTime, 0.1f, "health during attacks", 50_000, 1),
        new(StatType.AddHealthAttack, 0.01f, "health during attacks", 15_000),
        new(StatType.LifeSteal, 0.3f, "health during attacks", 9000),
        new(StatType.AddHealthKilledEnemy, 0.1f, "health by a victory", 10_000),
        new(StatType.AddHealthGold, 2, "health by gold", 2000),
        new(StatType.PlayerReduceTimeHealthLoop, 0.01f, "health during attacks", -6000, 1),

        // ---- low health
        new(StatType.PhilosopherStone, 0.3f, "damage at low health", 0.57f, 0.5f),
        new(StatType.RebornPhilosopherStone, 0.3f, "health after death", 0.31f, With: StatType.PhilosopherStone),
        new(StatType.HealthInvincialTime, 3, "invulnerability at low health", 1),
        new(StatType.AddDamageInvincialTime, 0.5f, "damage at low health", 0.5f, 3, StatType.HealthInvincialTime),

        // ---- rewards
        new(StatType.AddExpReceive, 0.3f, "experience", 0.3f),
        new(StatType.AddGoldDrop, 0.3f, "gold", 0.3f),
        new(StatType.DropGold, 10, "gold during attacks", 68),
        new(StatType.DropBonusItem, 1, "potions dropped", 1),
        new(StatType.DropRateNoel, 9, "usual materials", -0.9f),
    ];

    /// <summary>
    /// Fails in both directions: a row that is off its expected change is a fault, and so is a stat
    /// of the charm tables without a row. A row whose stat no charm has ends the test earlier, with
    /// an exception from the lookup in HeroFor.
    /// </summary>
    [Fact]
    public void Every_stat_of_charms_has_its_effect_in_a_match()
    {
        Dictionary<StatType, int> heroes;
        // The tables are read while a Fight exists. ToDictionary has copied the result by then, so
        // it stays usable after the Fight is disposed.
        using (new Fight()) heroes = Fight.HeroesByStat;
        // A charm for any hero counts as hero 0, so the larger number picks the hero whom one of
        // the two stats demands: 0 and 2 give 2. Two stats for different heroes above 0 can't be
        // combined in a row.
        int HeroFor(Effect effect) => Math.Max(heroes[effect.Stat], heroes.GetValueOrDefault(effect.With));
        var played = new ConcurrentDictionary<(int Hero, StatType Stat, StatType With), Dictionary<string, float>>();
        // Two fights for each row, which differ only in the tested stat; the one without it still
        // has With. Distinct merges equal ones, so rows with the same hero and the same With share
        // a single fight for comparison.
        var charms = effects.SelectMany(effect => ((int, StatType, StatType)[])
            [(HeroFor(effect), effect.Stat, effect.With), (HeroFor(effect), StatType.None, effect.With)]).Distinct().ToArray();
        ParallelRuns.Run(charms.Length, i =>
        {
            // Play overwrites values in the charm tables and leaves its enemy hurt and its hero
            // dead, so a Fight serves for one combination only.
            using var fight = new Fight();
            var (hero, stat, with) = charms[i];
            played[charms[i]] = fight.Play(hero, stat, with);
        });
        var faults = new List<string>();
        foreach (var effect in effects)
        {
            // Losses are negative in both fights, so their quotient is positive: -1300 against
            // -1000 gives 0.3. Without a base to divide by, the amount itself is compared, as for
            // healing.
            float with = played[(HeroFor(effect), effect.Stat, effect.With)][effect.Measure],
                without = played[(HeroFor(effect), StatType.None, effect.With)][effect.Measure], change = without == 0 ? with : with / without - 1;
            // The tolerance is a fifth of the expected change plus 0.02. An expected 0.3 accepts
            // 0.22 to 0.38, and an expected 0 accepts only up to 0.02 either way.
            if (MathF.Abs(change - effect.Change) > 0.02f + 0.2f * MathF.Abs(effect.Change))
                faults.Add($"{effect.Stat} of {effect.Value}: {effect.Measure} changes by {change:0.##} instead of {effect.Change}");
        }
        // Makes a new stat in the charm tables fail here until it gets a row.
        faults.AddRange(heroes.Keys.Except(effects.Select(effect => effect.Stat)).Select(stat => $"{stat}: missing in this test"));
        if (faults.Count > 0) Assert.Fail(string.Join('\n', faults));
    }

    /// <summary>A match in the wind with a charm of the given stats. Apart from them, the hero and the enemies have fixed stats.</summary>
    sealed class Fight() : MatchTestBase(5)
    {
        /// <summary>
        /// MeasureMoves needs wind, and Play waits for it, so a land without wind would let that
        /// wait run out.
        /// </summary>
        const int WindyLand = 3;

        /// <summary>Measurements, by their names.</summary>
        public Dictionary<string, float> Results { get; } = [];

        /// <summary>
        /// Runs one match and returns its measurements. The charm is set before the match is
        /// entered, and the base values before anything is measured, since the amounts in the table
        /// depend on them.
        /// </summary>
        public Dictionary<string, float> Play(int hero, params StatType[] charm)
        {
            SetCharm(charm);
            Enter(1, level: 20, 0, WindyLand, hero, [100, 1], [0, 0]);
            // With thresholds out of reach, the sections shouldn't send enemies of their own,
            // which would disturb the measurements of the ones added here.
            foreach (var section in stage.FindAll<ManagerTurnSpawnEnemy>()) section.Threshold = float.MaxValue;
            // The wind must already blow, as MeasureMoves takes its direction from the sign of
            // mapSpeed.
            Until(() => Hero.isControl && ManagerMapBase.Instance.mapSpeed != 0, 15);
            Hero.Object.X += 6;
            var own = Hero.stat;
            own.physicalDamage.BaseValue = 2000;
            own.physicalDefense.BaseValue = 200;
            own.health.BaseValue = 100_000;
            own.critical.BaseValue = 2;
            // Cancels the critical rate that the hero has by his level. Otherwise random critical
            // hits would blur the damage in both fights, and CritRate would have less to add.
            own.criticalRate.AddBonus(new(-ObjectDataManager.Instance.GetHeroDataLevel(hero, Hero.Level.Lv).CritRate, 0));
            Results["maximum health"] = own.health.GetFinal();
            (Hero.statPlayer.desolator.Rate, Hero.statPlayer.lifeSteal.Rate) = (2, 2);         // as the skills do that these charms strengthen
            MeasureMoves();
            // Added only after the moves, so that it doesn't stand in the hero's way. Its health
            // is large enough to outlast the attacks, even when it starts at half.
            var enemy = Add(1.3f, 1e6f);
            MeasureHitsTaken(enemy);
            MeasureAttacks(enemy);
            MeasureRewards();
            MeasureLowHealth();
            return Results;
        }

        static AccessoriesData Tables => ObjectDataManager.Instance.accessoriesData;
        /// <summary>All stats that charms have, each with a hero who can use it.</summary>
        public static Dictionary<StatType, int> HeroesByStat =>
            Tables._propertiesData.GroupBy(row => row.statType).ToDictionary(stat => stat.Key, stat => Math.Max(0, stat.First().applyToHero));

        /// <summary>Replaces the properties of a charm.</summary>
        static void SetCharm(StatType[] stats)
        {
            // Find gives null for a stat without a row, such as None in the fights for comparison,
            // and OfType drops it. Of several rows with the same stat the first is used, the same
            // one that HeroesByStat asks for the hero.
            var rows = stats.Select(stat => Tables._propertiesData.Find(row => row.statType == stat)).OfType<PropertyData>().ToList();
            Tables.AccessoriesDataDict[0].listIdsPropertype = [.. rows.Select(row => row.id)];
            foreach (var row in rows)
            {
                // Values come from the row of the stat itself, also for a stat that is only there
                // as With. It therefore needs a row of its own, or First throws.
                var effect = effects.First(one => one.Stat == row.statType);
                row.value = effect.Value;
                row.valueCustom = effect.Custom;
                // Without growth per level, the charm has exactly the value of the table above.
                row.valuePerLevel = null;
            }
        }

        /// <summary>Adds a farmer who can't be knocked back.</summary>
        static EnemyController Add(float x, float health)
        {
            // The distance counts from where the hero stands now, so it depends on the moves
            // before.
            var enemy = TestField.Spawn(0, Hero.positionX + x);
            enemy.stat.physicalDamage.BaseValue = 1000;
            enemy.stat.physicalDefense.BaseValue = 200;
            enemy.stat.health.BaseValue = health;
            // An enemy that is pushed away or falls would leave the reach of the attacks, and the
            // damage would depend on its position.
            enemy.useVelocityPushBack = false;
            enemy.isCanFall = false;
            enemy.CanHurt = true;
            return enemy;
        }

        /// <summary>
        /// Lets the match run while the key is down. Releasing it at the end matters, since a key
        /// still held would act during the next measurement.
        /// </summary>
        void Hold(Key key, float seconds)
        {
            stage.Service<Input>().Press(key);
            Wait(seconds);
            stage.Service<Input>().Press(key, false);
        }

        /// <summary>Returns by how much a character's health changes meanwhile.</summary>
        static float Change(BaseCharacterController who, Action meanwhile)
        {
            // Half health leaves room for both healing and damage, but caps a gain at half of the
            // maximum. Calls may be nested for two different characters; for the same one, the
            // inner call would reset the health that the outer one compares.
            who.stat.health.SetPercent(0.5f);
            float before = who.stat.health.Hp;
            meanwhile();
            return who.stat.health.Hp - before;
        }

        void MeasureMoves()
        {
            float start = Hero.positionX;
            // Walks left if the wind is positive and right otherwise.
            Hold(ManagerMapBase.Instance.mapSpeed > 0 ? Key.A : Key.D, 0.5f);
            Results["walk against the wind"] = MathF.Abs(Hero.positionX - start);
            // Turns the hero to the same side whatever the wind was, so that both dashes go in one
            // direction.
            Hold(Key.D, 0.1f);
            start = Hero.positionX;
            for (int i = 0; i < 2; i++)
            {
                Hold(Key.L, 0.05f);
                // The second press comes 0.1 s after the first dash has ended. A hero who can't
                // dash again so soon covers only one distance, hence the expected change of 1 for
                // DoubleDash.
                Until(() => !Hero.inputHandler.isDash, 2);
                Wait(0.1f);
            }
            Results["two dashes"] = MathF.Abs(Hero.positionX - start);
        }

        void MeasureHitsTaken(EnemyController enemy)
        {
            // Read before the first hit, because being hit is what slows the attacker. No waiting
            // follows until the comparison below, so a slowdown of 2 seconds is still active
            // there.
            float speed = enemy.stat.attackSpeed.GetFinal(), walk = enemy.stat.moveSpeed.GetFinal();
            // One hit gives two results: the inner change is the hero's loss, the outer one what
            // the attacker suffers in return.
            Results["attacker's health"] = Change(enemy, () => Results["hit taken"] = Take(enemy, TypeAttack.Slash));
            Results["shot taken"] = Take(enemy, TypeAttack.Shoot);
            Results["critical hit taken"] = Take(enemy, TypeAttack.Slash, isCritical: true);
            Results["skill taken"] = Change(Hero, () => Hero.TakeDamageCharacter(DamageAttack.MagicHit(enemy, 1000)));
            Results["attacker's speed"] = enemy.stat.attackSpeed.GetFinal() / speed;
            Results["attacker's walk"] = enemy.stat.moveSpeed.GetFinal() / walk;
            // Comes after four other hits, so it shows a protection that builds up with the hits
            // taken.
            Results["further hit taken"] = Take(enemy, TypeAttack.Slash);
        }

        static float Take(EnemyController enemy, TypeAttack type, bool isCritical = false) => Change(Hero, () =>
        {
            enemy.typeAttack = type;
            // Uses the enemy's current damage, so a stat that weakens the enemy shows up in the
            // hit as well.
            var hit = DamageAttack.NormalHit(enemy, enemy.stat.physicalDamage.GetFinal());
            hit.isCrit = isCritical;
            hit.crit = 2;
            Hero.TakeDamageCharacter(hit);
        });

        /// <summary>
        /// The hero attacks during a truce first, so that his own health changes by his stats and
        /// not by the enemy. Healing is expected as an amount, which requires a change of 0 without
        /// the charm.
        /// </summary>
        void MeasureAttacks(EnemyController enemy)
        {
            Battle.Instance.IsTruce = true;
            Results["health during attacks"] = Change(Hero, () => Results["damage by attacks"] = Change(enemy, () => Hold(Key.J, 6)));
            Results["gold during attacks"] = stage.FindAll<CoinInGame>().Sum(coin => coin.valueCoin);
            // Taken before any further waiting, while effects of the attacks that last some
            // seconds are still active.
            Results["hit taken after attacks"] = Take(enemy, TypeAttack.Slash);
            Results["enemy's health"] = enemy.stat.health.GetFinal();
            Wait(1);
            // The key is only tapped; the 4 seconds afterwards give the skill time to do its
            // damage.
            Results["damage by a skill"] = Change(enemy, () => { Hold(Key.U, 0.1f); Wait(4); });
            Battle.Instance.IsTruce = false;
            // Now the enemy may attack while the hero does nothing. What the enemy loses in these
            // 5 seconds therefore comes from stats that work without attacks.
            Results["hits taken while waiting"] = Change(Hero, () => Results["health of an enemy nearby"] = Change(enemy, () => Wait(5)));
        }

        void MeasureRewards()
        {
            // Removes the coins of the earlier attacks, which would otherwise count as gold of the
            // enemy defeated next.
            foreach (var coin in stage.FindAll<CoinInGame>()) coin.DespawnCoin();
            var weak = Add(3, 1);
            weak.coin_drop = 1000;
            weak.Level.SetCurrentExp(100);
            float experience = Match.getEXP;
            // Takes exactly the health that is left, so the enemy dies without an attack and only
            // the gain by the victory changes the hero's health.
            Results["health by a victory"] = Change(Hero, () => weak.stat.health.Minus(weak.stat.health.Hp));
            Results["experience"] = Match.getEXP - experience;
            var coins = stage.FindAll<CoinInGame>();
            Results["gold"] = coins.Sum(coin => coin.valueCoin);
            // With 1000 gold dropped and 2 health for each, he gains 2000.
            Results["health by gold"] = Change(Hero, () => { foreach (var coin in coins) coin.GiveTo(Hero); });
            Results["helpers"] = Battle.Instance.listPets.Count;
            AccessoriesHelper.GetMonsterDropData(weak.id).materialDrop = 1;
            ModeManager.Instance.CurrentModePlay = TypeMode.SurvivalMode;                  // in the campaign, the materials are planned
            // Drops are random, so one wouldn't tell anything. For an expected -0.9, at most 30 %
            // of the usual number may remain: 12 of 40.
            for (int i = 0; i < 40; i++) Match.DropAccessory(weak);
            Results["usual materials"] = stage.FindAll<AccessoryInGame>().Count(thing => thing.id is not (10 or 11 or 12));
            // Only whether there are any counts, because their number is up to chance.
            Results["potions dropped"] = stage.FindAll<BonusInGame>().Count > 0 ? 1 : 0;
        }

        /// <summary>
        /// Has to be the last measurement, as it ends with the hero's death.
        /// </summary>
        void MeasureLowHealth()
        {
            Hero.stat.health.SetPercent(0.05f);
            Results["damage at low health"] = Hero.stat.physicalDamage.GetFinal();
            Results["invulnerability at low health"] = Hero.IsInvincialTime ? 1 : 0;
            // More than he can have, so he dies unless a stat revives him. Without one, the
            // percentage below is 0, and the expected change is the health after the revival
            // itself.
            Hero.stat.health.Minus(1e9f);
            Results["health after death"] = Hero.stat.health.GetPercent();
        }
    }
}

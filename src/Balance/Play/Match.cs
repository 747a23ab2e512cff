/*
 * Plays a stage on a simulated clock, now, which the code moves forward in seconds. Play takes the
 * sections in order and stops at the first one lost; in each, Fight moves enemies from waves to a
 * queue to the living, ExchangeHits trades blows with those that are active, and CollectKill books
 * rewards and potions. Health, clock, cooldowns and boosts carry over from section to section, so
 * an instance serves for a single call of Play. Random numbers come from luck, so adding or
 * reordering draws changes the result for a given seed.
 */
using Krelo.Combat;

namespace Krelo.Balance;

/// <summary>Result of a simulated match.</summary>
/// <param name="SecondsLeft">Seconds left of the time limit.</param>
/// <param name="Boss">Seconds spent fighting a boss.</param>
/// <param name="HitsTaken">Average hits that an ordinary enemy took.</param>
/// <param name="SecondsPerKill">Average seconds from the first hit on an ordinary enemy to its death.</param>
sealed record Outcome(bool Won, double SecondsLeft, double Minutes, double Exp, int Gold,
    int Kills, double Boss, double HitsTaken, double SecondsPerKill);

/// <summary>Simulates a stage hit by hit, with the damage rules of the game.</summary>
/// <param name="enemyFactor">Factor on the strength of enemies, below 1 when the player retries a lost stage.</param>
sealed class Match(ObjectDataManager data, HeroStats hero, SpawnPoint stage, TypeLevelMap type, int limit, Random luck, PlayerSkill hand, double enemyFactor = 1)
{
    sealed class Foe
    {
        public required DataLevel Stats;
        public required bool Big, Ordinary, Boss;
        /// <summary>
        /// Before ActiveFrom an enemy can neither be hit nor attack, but it already counts as
        /// alive.
        /// </summary>
        public required double Health, ActiveFrom, NextAttack;
        public required int Gold;
        public double FirstHit, Exposure = 1, AttackRate = 1;
        public int HitsTaken;

        /// <summary>
        /// At attack speed 1 and rate 2, an enemy attacks about every 2.2 / 1 / 2 = 1.1 seconds.
        /// </summary>
        public double AttackInterval => Assumptions.EnemyAttackInterval / Stats.SpeedAttack / AttackRate;

        public void Take(double damage, double now)
        {
            // Skills count as hits too, so either kind can start the time to kill.
            if (HitsTaken++ == 0) FirstHit = now;
            Health -= damage;
        }
    }

    readonly DataGameDifficult difficulty = data.listDataGameDifficult[UtilityGame.GetTypeMapId(type)];
    // The player's form in this match, a log-normal factor on the damage taken.
    readonly double damageFactor = Exp(Assumptions.DamageSpread * Sqrt(-2 * Log(1 - luck.NextDouble())) * Cos(2 * PI * luck.NextDouble()));
    /// <summary>
    /// Zeros lie before the starting time, so every skill is ready in the first fight.
    /// </summary>
    readonly double[] skillReady = new double[hero.Spells.Length];
    readonly List<(int HitsTaken, double Seconds)> ordinary = [];
    double heroHealth = hero.Health, now = 4, boss, exp, attackBoostUntil, defenceBoostUntil;
    int gold, kills;

    Foe Spawn(DataEnemySpawn line, int phase)
    {
        var special = line.isSpecial ? data.dataSpecialEnemy : null;
        var row = data.dataLevelConfigPVE[line.idE].dataState[phase].dataLevel[(int)line.randomLevel.X];
        var stats = FightRules.Enemy(row, difficulty, special);
        var kind = EnemyPlan.KindOf(line.idE);
        // A draw of 0.25 between 10 and 20 coins gives 12.5.
        float coins = (float)(row.coinDrop.X + luck.NextDouble() * (row.coinDrop.Y - row.coinDrop.X));
        // The pattern "Boss or MiniBoss" is tested before the &&, so a special enemy is never Big.
        // Phases count from 0 here but from 1 in EnemyPlan, hence phase + 1.
        return new()
        {
            Stats = stats, Boss = kind == Kind.Boss, Big = kind is Kind.Boss or Kind.MiniBoss && !line.isSpecial,
            Ordinary = kind is not (Kind.Boss or Kind.MiniBoss) && !line.isSpecial, Health = stats.HpMax * enemyFactor, ActiveFrom = now + 1.4,
            NextAttack = now + (1.4 + luck.NextDouble() * Assumptions.EnemyAttackInterval / stats.SpeedAttack) * EnemyPlan.HitWeight(line.idE),
            Gold = FightRules.Coins(coins, difficulty, special),
            Exposure = EnemyPlan.Exposure(line.idE, phase + 1), AttackRate = EnemyPlan.AttackRate(line.idE, phase + 1),
        };
    }

    public Outcome Play()
    {
        bool over = stage.ListDataSpawnEnemy.Any(section => !Fight(section));
        // The averages are 0 if no ordinary enemy died. SecondsLeft is negative when time ran out.
        return new(!over, limit - now, (now + (over ? 4 : 6)) / 60, exp, gold, kills, boss, ordinary.Select(foe => foe.HitsTaken).DefaultIfEmpty().Average(),
            ordinary.Select(foe => foe.Seconds).DefaultIfEmpty().Average());
    }

    /// <summary>Fights one section. Returns false if the hero died or the time ran out.</summary>
    bool Fight(DataSpawnEnemy section)
    {
        now += 4.5;                                                                     // walking to the section
        // Waves that the filter empties are dropped, because wave[^1] below needs at least one
        // line.
        var waves = new Queue<List<DataEnemySpawn>>(section.dataSpawnPoint
            // bosses that only pass by don't fight
            .Select(turn => turn.dataEnemyOfTurn.FindAll(line => !(line.isSpecial && data.listBossCollection.Contains(line.idE))))
            .Where(wave => wave.Count > 0));
        var queue = new Queue<(DataEnemySpawn Line, int Phase)>();
        var alive = new List<Foe>();
        double release = now;
        for (int wait = 0; waves.Count + queue.Count + alive.Count > 0;)
        {
            // With wait at 2, the next wave comes once the queue is empty and at most two enemies
            // live. It starts at 0, so the first wave comes at once.
            if (queue.Count == 0 && waves.Count > 0 && alive.Count <= wait)
            {
                var wave = waves.Dequeue();
                wait = wave[^1].numEnemyToNext;
                foreach (var line in wave)
                    for (int i = 0; i < (int)line.randNumEnemy.X; i++)
                        for (int phase = 0; phase < data.dataLevelConfigPVE[line.idE].dataState.Count; phase++)
                            queue.Enqueue((line, phase));
            }
            // A boss at the head of the living holds back the queue. Each phase is an enemy with
            // its own health, so a lone boss's next phase appears only after the current one dies.
            if (queue.Count > 0 && now >= release && alive is not [{ Boss: true }, ..])
            {
                var (line, phase) = queue.Dequeue();
                alive.Add(Spawn(line, phase));
                release = now + 1;
            }
            // FindAll makes a new list, so the loop below can remove enemies from alive.
            var here = alive.FindAll(foe => foe.ActiveFrom <= now);
            if (here.Count > 0) ExchangeHits(here);
            foreach (var foe in here.Where(foe => foe.Health <= 0))
            {
                alive.Remove(foe);
                CollectKill(foe);
            }
            now += Assumptions.HeroAttackInterval / hero.Speed;
            // Tested after the kills are collected: a health potion can still save the hero, but
            // killing the last enemy too late is a loss.
            if (heroHealth <= 0 || now > limit) return false;
        }
        return true;
    }

    /// <summary>One hit of the hero, perhaps a skill, and the attacks of the enemies that are due.</summary>
    void ExchangeHits(List<Foe> here)
    {
        double step = Assumptions.HeroAttackInterval / hero.Speed;
        if (here[0].Boss) boss += step;
        // One draw decides for all enemies struck, using the exposure of the first.
        if (luck.NextDouble() < hand.AttackShare * here[0].Exposure)
            foreach (var foe in here.Take(Assumptions.EnemiesPerHit[luck.Next(Assumptions.EnemiesPerHit.Length)]))
            {
                // The upper bound of Next is exclusive, so the spread is -2 to 1.
                float hitDamage = FightRules.HitDamage((float)(hero.Damage * (now < attackBoostUntil ? 1 + Potion(TypeBonusInMap.Atk).percent : 1)),
                    luck.Next(-2, 2));
                // enemyFactor scales defence here, as it does health in Spawn and attack below;
                // all three must change together.
                double damage = FightRules.DamageToEnemy(hitDamage - (float)(foe.Stats.Def * enemyFactor),
                    critical: luck.NextDouble() < hero.CritRate ? (float)hero.Crit : 1);
                heroHealth = Min(hero.Health, heroHealth + hero.Steal * damage);
                foe.Take(damage, now);
            }
        // At most one skill per step, and only against a crowd or a big enemy. If a ready skill
        // fails its draw, the next ready one gets a chance.
        for (int i = 0; i < skillReady.Length; i++)
            if (now >= skillReady[i] && (here.Count > 1 || here[0].Big) && luck.NextDouble() < 0.5)
            {
                // A cooldown of 10 seconds becomes 11.5.
                skillReady[i] = now + hero.Spells[i].Cooldown * 1.15;
                foreach (var foe in here.Take(3))
                    foe.Take(FightRules.SkillDamageToEnemy(FightRules.AfterResistance((float)hero.Spells[i].Damage, foe.Stats.reduceMagic)), now);
                break;
            }
        // Take comes before Where: enemies further back wait even when due, and strike as soon as
        // they move up.
        foreach (var foe in here.Take(3).Where(foe => now >= foe.NextAttack))              // only three have room to attack
        {
            // Set before the evasion test, so an evaded attack also costs the enemy its turn. An
            // interval of 2.2 varies from 1.76 to 2.64.
            foe.NextAttack = now + foe.AttackInterval * (0.8 + 0.4 * luck.NextDouble());
            // Attacks of smaller enemies are easier to evade: a share of 0.52 becomes 0.598.
            if (luck.NextDouble() <= hand.EvadeShare * (foe.Big ? 1 : 1.15)) continue;
            double guard = hero.Defence * (now < defenceBoostUntil ? 1 + Potion(TypeBonusInMap.Def).percent : 1);
            heroHealth -= damageFactor * FightRules.DamageToHero(FightRules.HitDamage((float)(foe.Stats.Attack * enemyFactor), luck.Next(-2, 2)) - (float)guard,
                critical: luck.NextDouble() < foe.Stats.CritRate ? foe.Stats.Crit : 1);
        }
    }

    CSVDataPotionInGame Potion(TypeBonusInMap kind) => data.GetDataPotion(kind);

    void CollectKill(Foe foe)
    {
        kills++;
        exp += foe.Stats.NextExp;
        gold += FightRules.GoldFor(foe.Gold, (float)hero.Gold);
        now += 0.25;
        // The time includes the 0.25 seconds just added, and those of kills collected earlier in
        // the same step.
        if (foe.Ordinary) ordinary.Add((foe.HitsTaken, now - foe.FirstHit));
        // A drop rate of 0.2 with a pickup share of 0.75 leaves a chance of 0.15.
        if (luck.NextDouble() >= data.dataCreatePlayer.rateDropPotion * Assumptions.PotionPickupShare)
            return;
        if (Weights.Draw(data.listDataPotionInGame, row => row.rateDrop, (float)luck.NextDouble()) is not { } potion)
            return;
        if (potion.Kind == TypeBonusInMap.HP) heroHealth = Min(hero.Health, heroHealth + potion.percent * hero.Health);
        // A second potion restarts the duration from now; it neither extends nor strengthens the
        // boost.
        if (potion.Kind == TypeBonusInMap.Atk) attackBoostUntil = now + potion.duration;
        if (potion.Kind == TypeBonusInMap.Def) defenceBoostUntil = now + potion.duration;
    }
}

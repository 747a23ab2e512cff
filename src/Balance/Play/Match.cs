using Krelo.Combat;

namespace Krelo.Balance;

/// <summary>Result of a simulated match.</summary>
/// <param name="Left">Seconds left of the time limit.</param>
/// <param name="Boss">Seconds spent fighting a boss.</param>
/// <param name="Hits">Average hits that an ordinary enemy took.</param>
/// <param name="Kill">Average seconds from the first hit on an ordinary enemy to its death.</param>
/// <param name="Hurt">Damage taken by the hero, relative to full health.</param>
sealed record Outcome(bool Won, double Left, double Minutes, double Exp, int Gold, int Kills, double Boss, double Hits, double Kill, double Hurt);

/// <summary>Simulates a stage hit by hit, with the damage rules of the game.</summary>
/// <param name="mercy">Factor on the strength of enemies, below 1 when the player retries a lost stage.</param>
sealed class Match(ObjectDataManager data, HeroStats hero, SpawnPoint stage, TypeLevelMap type, int limit, Random luck, PlayerSkill hand, double mercy = 1)
{
    sealed class Foe
    {
        public required DataLevel Stats;
        public required bool Big, Ordinary, Boss;
        public required double Health, Arrives, Strikes;
        public required int Gold;
        public double FirstHit, Reach = 1, Eager = 1;
        public int Hits;

        public double Pause => Habits.EnemyBlow / Stats.SpeedAttack / Eager;

        public void Take(double damage, double now)
        {
            if (Hits++ == 0) FirstHit = now;
            Health -= damage;
        }
    }

    readonly DataGameDifficult difficulty = data.listDataGameDifficult[UtilityGame.GetTypeMapId(type)];
    readonly double form = Exp(Habits.Form * Sqrt(-2 * Log(1 - luck.NextDouble())) * Cos(2 * PI * luck.NextDouble()));
    readonly double[] ready = new double[hero.Spells.Length];
    readonly List<(int Hits, double Seconds)> ordinary = [];
    double life = hero.Health, now = 4, boss, exp, hurt, strongUntil, hardUntil;
    int gold, kills;

    Foe Enter(DataEnemySpawn line, int phase)
    {
        var special = line.isSpecial ? data.dataSpecialEnemy : null;
        var row = data.dataLevelConfigPVE[line.idE].dataState[phase].dataLevel[(int)line.randomLevel.X];
        var stats = FightRules.Enemy(row, difficulty, special);
        var kind = FoePlan.KindOf(line.idE);
        float coins = (float)(row.coinDrop.X + luck.NextDouble() * (row.coinDrop.Y - row.coinDrop.X));
        return new()
        {
            Stats = stats, Boss = kind == Kind.Boss, Big = kind is Kind.Boss or Kind.Chief && !line.isSpecial,
            Ordinary = kind is not (Kind.Boss or Kind.Chief) && !line.isSpecial, Health = stats.HpMax * mercy, Arrives = now + 1.4,
            Strikes = now + (1.4 + luck.NextDouble() * Habits.EnemyBlow / stats.SpeedAttack) * FoePlan.Weight(line.idE), Gold = FightRules.Coins(coins, difficulty, special),
            Reach = FoePlan.Reach(line.idE, phase + 1), Eager = FoePlan.Strikes(line.idE, phase + 1),
        };
    }

    public Outcome Play()
    {
        bool over = stage.ListDataSpawnEnemy.Any(section => !Fight(section));
        return new(!over, limit - now, (now + (over ? 4 : 6)) / 60, exp, gold, kills, boss, ordinary.Select(foe => foe.Hits).DefaultIfEmpty().Average(),
            ordinary.Select(foe => foe.Seconds).DefaultIfEmpty().Average(), hurt / hero.Health);
    }

    /// <summary>Fights one section. Returns false if the hero died or the time ran out.</summary>
    bool Fight(DataSpawnEnemy section)
    {
        now += 4.5;                                                                     // walking to the section
        var waves = new Queue<List<DataEnemySpawn>>(section.dataSpawnPoint
            // bosses that only pass by don't fight
            .Select(turn => turn.dataEnemyOfTurn.FindAll(line => !(line.isSpecial && data.listBossCollection.Contains(line.idE))))
            .Where(wave => wave.Count > 0));
        var queue = new Queue<(DataEnemySpawn Line, int Phase)>();
        var alive = new List<Foe>();
        double release = now;
        for (int wait = 0; waves.Count + queue.Count + alive.Count > 0;)
        {
            if (queue.Count == 0 && waves.Count > 0 && alive.Count <= wait)
            {
                var wave = waves.Dequeue();
                wait = wave[^1].numEnemyToNext;
                foreach (var line in wave)
                    for (int i = 0; i < (int)line.randNumEnemy.X; i++)
                        for (int phase = 0; phase < data.dataLevelConfigPVE[line.idE].dataState.Count; phase++) queue.Enqueue((line, phase));
            }
            if (queue.Count > 0 && now >= release && alive is not [{ Boss: true }, ..])
            {
                var (line, phase) = queue.Dequeue();
                alive.Add(Enter(line, phase));
                release = now + 1;
            }
            var here = alive.FindAll(foe => foe.Arrives <= now);
            if (here.Count > 0) ExchangeHits(here);
            foreach (var foe in here.Where(foe => foe.Health <= 0))
            {
                alive.Remove(foe);
                Beaten(foe);
            }
            now += Habits.Blow / hero.Speed;
            if (life <= 0 || now > limit) return false;
        }
        return true;
    }

    /// <summary>One hit of the hero, perhaps a skill, and the attacks of the enemies that are due.</summary>
    void ExchangeHits(List<Foe> here)
    {
        double step = Habits.Blow / hero.Speed;
        if (here[0].Boss) boss += step;
        if (luck.NextDouble() < hand.Busy * here[0].Reach)
            foreach (var foe in here.Take(Habits.Reach[luck.Next(Habits.Reach.Length)]))
            {
                float blow = FightRules.Blow((float)(hero.Damage * (now < strongUntil ? 1 + Potion(TypeBonusInMap.Atk).percent : 1)), luck.Next(-2, 2));
                double damage = FightRules.HurtEnemy(blow - (float)(foe.Stats.Def * mercy), critical: luck.NextDouble() < hero.CritRate ? (float)hero.Crit : 1);
                life = Min(hero.Health, life + hero.Steal * damage);
                foe.Take(damage, now);
            }
        for (int i = 0; i < ready.Length; i++)
            if (now >= ready[i] && (here.Count > 1 || here[0].Big) && luck.NextDouble() < 0.5)
            {
                ready[i] = now + hero.Spells[i].Pause * 1.15;
                foreach (var foe in here.Take(3))
                    foe.Take(FightRules.SpellOnEnemy(FightRules.Resist((float)hero.Spells[i].Damage, foe.Stats.reduceMagic)), now);
                break;
            }
        foreach (var foe in here.Take(3).Where(foe => now >= foe.Strikes))              // only three have room to attack
        {
            foe.Strikes = now + foe.Pause * (0.8 + 0.4 * luck.NextDouble());
            if (luck.NextDouble() <= hand.Evades * (foe.Big ? 1 : 1.15)) continue;
            double guard = hero.Defence * (now < hardUntil ? 1 + Potion(TypeBonusInMap.Def).percent : 1);
            double wound = form * FightRules.HurtHero(FightRules.Blow((float)(foe.Stats.Attack * mercy), luck.Next(-2, 2)) - (float)guard,
                critical: luck.NextDouble() < foe.Stats.CritRate ? foe.Stats.Crit : 1);
            life -= wound;
            hurt += wound;
        }
    }

    CSVDataPotionInGame Potion(TypeBonusInMap kind) => data.GetDataPotion(kind);

    void Beaten(Foe foe)
    {
        (kills, exp, gold, now) = (kills + 1, exp + foe.Stats.NextExp, gold + FightRules.GoldFor(foe.Gold, (float)hero.Gold), now + 0.25);
        if (foe.Ordinary) ordinary.Add((foe.Hits, now - foe.FirstHit));
        if (luck.NextDouble() >= data.dataCreatePlayer.rateDropPotion * Habits.Catches) return;
        if (Weights.Draw(data.listDataPotionInGame, row => row.rateDrop, (float)luck.NextDouble()) is not { } potion) return;
        if (potion.Kind == TypeBonusInMap.HP) life = Min(hero.Health, life + potion.percent * hero.Health);
        if (potion.Kind == TypeBonusInMap.Atk) strongUntil = now + potion.duration;
        if (potion.Kind == TypeBonusInMap.Def) hardUntil = now + potion.duration;
    }
}

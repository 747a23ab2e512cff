/*
 * Checks the arithmetic of combat stats, first on single attributes and then on a complete hero.
 * Attributes collect Bonus objects of a flat amount and a share, and the expected numbers fix the
 * order in which these are applied. Enter() builds a training ground with a battle around it; a
 * test then changes tables, equipment or power-ups and calls UpdateInfo(), which creates the
 * hero's stats anew. Timed effects advance only through Run(), which updates the stage in steps of
 * a sixtieth of a second.
 */
using Krelo.Combat;
using Krelo.Core;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Skills;

public class StatTests : DataTest
{
    void Run(float seconds)
    {
        // Rounded, so that a product slightly below a whole number doesn't lose a step: 0.2
        // seconds are 12 updates.
        for (int i = (int)MathF.Round(seconds * 60); i > 0; i--) stage.Update();
    }

    [Fact]
    public void Multipliers_scale_dependant_stats_and_add_to_independant_ones()
    {
        Bonus flat = new(20, 0), more = new(0, 0.2f);
        var damage = new DependantAttribute(100, 0);
        var rate = new IndependantAttribute();
        foreach (var attribute in (Krelo.Combat.Attribute[])[damage, rate])
        {
            attribute.AddBonus(flat);
            attribute.AddBonus(more);
        }
        // The flat part comes first: (100 + 20) * 1.2 = 144.
        Assert.Equal(144, damage.FinalValue, 0.001f);
        // An independent attribute has nothing to scale, so the share is simply added: 20 + 0.2.
        Assert.Equal((20.2f, 20, 0.2f), (rate.FinalValue, rate.BaseValue, rate.Multiplier));
        damage.RemoveBonus(flat);
        // Removing a bonus that is already gone must change nothing: 100 * 1.2 = 120 remains.
        damage.RemoveBonus(flat);
        Assert.Equal(120, damage.FinalValue, 0.001f);
        // The same object counts twice, and shares are summed before they multiply: 100 * (1 + 0.2
        // + 0.2) = 140, not 144.
        damage.AddBonus(more);
        Assert.Equal(140, damage.FinalValue, 0.001f);
        damage.BaseValue = 10;
        Assert.Equal(14, damage.FinalValue, 0.001f);
    }

    [Fact]
    public void Timed_bonuses_are_removed()
    {
        var speed = new MoveSpeed(4, 0);
        var bonus = new Bonus(1, 0);
        speed.AddBonus(bonus);
        speed.DelayRemoveBonus(2, bonus);
        Run(1.9f);
        Assert.Equal(5, speed.FinalValue);
        Run(0.2f);
        Assert.Equal(4, speed.FinalValue);
        speed.AddBonus(bonus);
        // A delay of 0 removes the bonus at once, without waiting for an update.
        speed.DelayRemoveBonus(0, bonus);
        Assert.Equal(4, speed.FinalValue);
    }

    [Fact]
    public void Stacks_grow_with_calls_hits_and_time()
    {
        Krelo.Combat.Attribute a = new DependantAttribute(0, 0), b = new DependantAttribute(100, 0);
        var count = new CountStackBonus(3, 10, 0);
        a.AddBonus(count);
        // Both attributes hold the same bonus object, so a change of its stack must reach both.
        b.AddBonus(count);
        float[] seen = new float[5];
        // The value is read before each increase, so the first is 0, and the limit of 3 stacks
        // holds it at 30.
        for (int i = 0; i < 4; i++) { seen[i] = a.FinalValue; count.IncreaseStack(); }
        seen[4] = a.FinalValue;
        Assert.Equal([0, 10, 20, 30, 30], seen);
        Assert.Equal(130, b.FinalValue);
        count.ResetStack();
        Assert.Equal(100, b.FinalValue);

        a.AddBonus(new StackBonusPlayerEnemy(1, 5, 0));
        // The other bonus of `a` was reset to 0 above, so the 5 comes from this event alone.
        EventDispatcher.Instance.PostEvent(EventID.PlayerAttackNormalEnemy, EventDispatcher.Instance);
        Assert.Equal(5, a.FinalValue);

        var time = new TimeStackBonus(5, 2, 1, 0);
        int calls = 0;
        time.OnIncreaseStack = () => calls++;
        time.Run();
        Run(5.1f);
        Assert.Equal((1, 1), (time.CurrentStack, calls));
        Run(15);
        // 20.1 seconds have passed, but the stack stops at 2 and the callback isn't called beyond
        // that.
        Assert.Equal((2, 2), (time.CurrentStack, calls));
    }

    [Fact]
    public void Armour_and_resistances_depend_on_the_incoming_damage()
    {
        // The plain defence isn't limited at zero: 20 - 30 = -10.
        Assert.Equal(-10, new PhysicalDefense(30, 0).GetFinal(20));
        var hero = new PlayerPhysicalResistance();
        hero.AddBonus(new(10, 0.2f));
        // The flat part is subtracted before the share: (60 - 10) * 0.8 = 40. For 5 damage the
        // result would be negative and is held at 0.
        Assert.Equal((40, 0), (hero.GetFinal(60), hero.GetFinal(5)));
        hero.SetRangerResistance(new(0, 0.5f));
        var archer = new SceneObject().Add<Krelo.Ai.EnemyController>();
        archer.typeAttack = TypeAttack.Shoot;
        // Ranged damage is halved before the other resistances: (60 * 0.5 - 10) * 0.8 = 16.
        // Halving the final 40 would give 20.
        Assert.Equal(16, hero.GetFinal(new DamageAttack { damage = 60, characterController = archer }));
        archer.typeAttack = TypeAttack.Slash;
        Assert.Equal(40, hero.GetFinal(new DamageAttack { damage = 60, characterController = archer }));
        // A resistance above 1 must not turn damage into healing, so 1.5 gives 0.
        Assert.Equal((75, 0), (new MagicResistance(0.25f).GetFinal(100), new MagicResistance(1.5f).GetFinal(100)));
        var crit = new CritResistance();
        crit.AddBonus(new(0.5f, 0.5f));
        // (2 - 0.5) * (1 - 0.5) = 0.75.
        Assert.Equal(0.75f, crit.GetFinal(2));
    }

    [Theory]
    [InlineData(1, 0, 10, 10), InlineData(1, 0.5f, 10, 15), InlineData(1, 0, 0, 1), InlineData(2, 0, 10, 20), InlineData(2, 0.5f, 10, 30)]
    public void The_match_multiplies_gold_before_charms_do(float ratio, float extra, float gold, float worth)
    {
        var drop = new AddGoldDrop(ratio);
        drop.AddBonus(new(0, extra));
        // The result is gold * ratio * (1 + extra), for example 10 * 2 * 1.5 = 30, and at least 1
        // even for a drop of 0.
        Assert.Equal(worth, drop.GetFinal(gold));
    }

    [Theory]
    [InlineData(1, 115), InlineData(5, 555)]
    public void The_match_multiplies_experience_before_charms_do(float ratio, float all)
    {
        var exp = new AddExpRecieve(ratio);
        exp.AddBonus(new(5, 0.1f));
        // GetFinalExp returns only what is added to the 100 already received. With ratio 5 the
        // total is 100 * 5 * 1.1 + 5 = 555, so it returns 455; the flat 5 isn't multiplied by the
        // ratio.
        Assert.Equal(all, 100 + exp.GetFinalExp(100), 0.01f);
    }

    // ---- heroes

    sealed class Duel(TrainingGround dojo) : Battle
    {
        /// <summary>
        /// Can be switched during a test; health follows without another UpdateInfo().
        /// </summary>
        public bool IsDuel;
        public override TypeMode CurrentModePlay => IsDuel ? TypeMode.PVPMode : TypeMode.None;
        public override PlayerController? GetPlayer() => dojo.Hero;
        /// <summary>
        /// Power-ups eaten in this battle. A change counts from the next UpdateInfo().
        /// </summary>
        public List<int> PowerUps = [0, 7];
        public override List<int>? dataPowerUp => PowerUps;
    }

    /// <summary>
    /// Enters a battle with the given hero and skills at full health. The battle must be provided
    /// before UpdateInfo(), which takes the power-ups from it, and health is filled last because
    /// its maximum comes from those stats.
    /// </summary>
    PlayerController Enter(int hero, params int[] skills)
    {
        TrainingGround dojo = null!;
        stage.Build(() => dojo = TrainingGround.Build(hero, skills: skills));
        stage.Provide<Battle>(new Duel(dojo));
        dojo.Hero.UpdateInfo();
        dojo.Hero.RecoveryFullHP();
        return dojo.Hero;
    }

    [Fact]
    public void Hero_stats_include_level_equipment_skills_and_dumplings()
    {
        var hero = Enter(0, 0, 9);
        var row = Data.GetHeroDataLevel(0, hero.Level.Lv);
        var learned = hero.skillController.ListSkillPassive.ToDictionary(s => s.TypeName, s => s.DataLevel);
        // The BoostBonus skill strengthens the dumpling itself, before its share joins the others.
        float dumpling = Data.GetDataPowerUp(0).percentDamage * (1 + learned[SkillTypeName.BoostBonus].enumPassivePer);
        // Attack of hero and weapon are added first; the shares of skill and dumpling are then
        // summed and applied once.
        float damage = (row.Attack + Data.equipmentCollection.GetDataLevel(0)!.Attack) * (1 + learned[SkillTypeName.BasicAttackNV1].AttackPer + dumpling);
        // Without this a table with an empty share would let the comparison pass while testing
        // nothing.
        Assert.True(dumpling > 0);
        Assert.Equal(damage, hero.stat.physicalDamage.FinalValue, damage * 0.0001f);
    }

    /// <summary>Each skill gets different numbers, so that the test notices if two are mixed up.</summary>
    [Fact]
    public void Each_passive_skill_uses_its_own_table_row()
    {
        SkillTypeName[] skills = [SkillTypeName.Health, SkillTypeName.AddExpRecieve,
            SkillTypeName.AddGoldDrop, SkillTypeName.MoveSpeed, SkillTypeName.BoostBonus,
            SkillTypeName.CriticalRate, SkillTypeName.MagicArmor, SkillTypeName.LifeSteal, SkillTypeName.MagicDamage, SkillTypeName.Desolator,
            SkillTypeName.SpikeArmor];
        foreach (var skill in skills)
        {
            // The position in the list becomes the skill's numbers: MoveSpeed at 3 gets 3, 0.03
            // and 0.003. The expectations below depend on this order.
            int n = Array.IndexOf(skills, skill);
            Data.skillCollection.GetSkill(skill).DataLevel = [new() { enumPassive = n, enumPassivePer = n / 100f, rateChange = n / 1000f }];
        }
        Data.skillCollection.GetSkill(SkillTypeName.Health).DataLevel =
            [new() { Attack = 10, AttackPer = 0.1f, Def = 20, DefPer = 0.2f, Heath = 30, HeathPer = 0.3f, attackSpeed = 0.4f }];
        // Tables must be changed before the hero enters. The skills are translated to the node
        // indexes of hero 0.
        var hero = Enter(0, [.. Data.GetSkillsConnection(0).listSkills.Where(node => skills.Contains(node.typeName)).Select(node => node.skillIndex)]);
        ((Duel)Battle.Instance).PowerUps = [];
        hero.UpdateInfo();
        var all = hero.statPlayer;
        // Recalculates without passives to get a baseline. `all` still holds the earlier values,
        // because UpdateInfo() creates new stats.
        hero.skillController.ListSkillPassive.Clear();
        hero.UpdateInfo();
        var plain = hero.statPlayer;
        // Expected is (baseline + flat) * (1 + share). Critical rate takes just its flat 5, and
        // 0.04 is the share of BoostBonus at position 4.
        Assert.Equal(
            [(plain.physicalDamage.FinalValue + 10) * 1.1f, (plain.physicalDefense.FinalValue + 20) * 1.2f, (plain.health.FinalValue + 30) * 1.3f,
                plain.attackSpeed.FinalValue * 1.4f, (plain.moveSpeed.FinalValue + 3) * 1.03f, plain.criticalRate.FinalValue + 5, 0.04f],
            [all.physicalDamage.FinalValue, all.physicalDefense.FinalValue, all.health.FinalValue, all.attackSpeed.FinalValue, all.moveSpeed.FinalValue,
                all.criticalRate.FinalValue, all.bonusPercentOfBonusItem], (float right, float now) => MathF.Abs(right - now) < 0.01f);
        Assert.Equal([(1, 0.01f), (2, 0.02f)], new Krelo.Combat.Attribute[] { all.addExpRecieve, all.addGoldDrop }.Select(a => (a.BaseValue, a.Multiplier)));
        // The attributes must be listed in the order of positions 6 to 10, as they are compared
        // with 6, 0.06, 0.006 up to 10, 0.1, 0.01.
        Assert.Equal(Enumerable.Range(6, 5).Select(n => ((float)n, n / 100f, n / 1000f)),
            new ChanceAttribute[] { all.magicArmor, all.lifeSteal, all.magicDamage, all.desolator, all.spikeArmor }
                .Select(a => (a.BaseValue, a.Multiplier, a.Rate)));
    }

    /// <summary>Each column gets a different number, so that the test notices if two are mixed up.</summary>
    [Theory]
    [InlineData(EquipmentType.Weapon, -1, "damage + 100"), InlineData(EquipmentType.Armor, -1, "defence + 200"), InlineData(EquipmentType.Ring, -1, "health + 300"),
        InlineData(EquipmentType.Amulet, -1, "critical damage + 400")]
    [InlineData(EquipmentType.None, 0, "damage + 10%"), InlineData(EquipmentType.None, 3, "defence + 20%"), InlineData(EquipmentType.None, 1, "health + 30%"),
        InlineData(EquipmentType.None, 2, "attack speed + 40%")]
    public void Each_piece_of_equipment_and_each_dumpling_raises_one_stat_by_its_column(EquipmentType piece, int dumpling, string raises)
    {
        const int High = 60;
        var hero = Enter(0);
        var gear = Data.equipmentCollection;
        var powerUps = Data.GetDataPowerUp(0);
        var (low, high) = (gear.GetDataLevel(0)!, gear.GetDataLevel(High)!);
        // The rows differ by a distinct amount per column, so a stat that reads the wrong column
        // shows the wrong number.
        high.Attack = low.Attack + 100;
        high.Defend = low.Defend + 200;
        high.Hp = low.Hp + 300;
        high.Critical = low.Critical + 400;
        powerUps.percentDamage = 0.1f;
        powerUps.percentDef = 0.2f;
        powerUps.percentHP = 0.3f;
        powerUps.percentSpeed = 0.4f;
        (string Name, float Value)[] Stats(int level, List<int> eaten)
        {
            ((Duel)Battle.Instance).PowerUps = eaten;
            // For the dumpling cases the piece is None, which leaves the equipment as it is.
            hero.equipmentControler.SetEquipment(piece, level);
            hero.UpdateInfo();
            var now = hero.stat;
            return [("damage", now.physicalDamage.FinalValue), ("defence", now.physicalDefense.FinalValue), ("health", now.health.FinalValue),
                ("critical damage", now.critical.FinalValue), ("attack speed", now.attackSpeed.FinalValue), ("movement", now.moveSpeed.FinalValue),
                ("critical rate", now.criticalRate.FinalValue)];
        }
        // Keeps just the stats that changed, as a difference for equipment and as a percentage for
        // dumplings. A second affected stat would be joined to the text and fail the comparison.
        var changes = Stats(0, []).Zip(Stats(High, dumpling < 0 ? [] : [dumpling]), (was, now) => (now.Name, Was: was.Value, Now: now.Value))
            .Where(stat => stat.Now != stat.Was)
            .Select(stat => dumpling < 0 ? $"{stat.Name} + {stat.Now - stat.Was:0}" : $"{stat.Name} + {100 * (stat.Now / stat.Was - 1):0}%");
        Assert.Equal(raises, string.Join(", ", changes));
    }

    /// <summary>Changes by charms or hits in one match must not reach the next.</summary>
    [Fact]
    public void Each_match_creates_new_stats()
    {
        var hero = Enter(0);
        var before = hero.statPlayer;
        hero.UpdateInfo();
        // Lists reference fields that are null or still hold the object of the previous stats.
        // Components may stay the same, as they belong to the hero's object, and dongSonDrum is
        // exempt.
        Assert.Empty(from field in typeof(StatPlayerController).GetFields()
                     where !field.FieldType.IsValueType && field.Name != nameof(StatPlayerController.dongSonDrum)
                     let now = field.GetValue(hero.stat)
                     where now == null || now is not Component && now == field.GetValue(before)
                     select field.Name);
    }

    [Fact]
    public void Higher_maximum_health_heals_and_death_happens_once()
    {
        var hero = Enter(0);
        var health = hero.statPlayer.playerHealth;
        float whole = health.GetFinal();
        health.Hp = whole / 2;
        Bonus more = new(200, 0);
        health.AddBonus(more);
        // Current health rises by the same 200 as the maximum, and taking the bonus away doesn't
        // lower it again.
        Assert.Equal(whole / 2 + 200, health.Hp, 0.01f);
        health.RemoveBonus(more);
        Assert.Equal(whole / 2 + 200, health.Hp, 0.01f);
        health.Hp = 0.001f;
        // A hero who is barely alive shows 1%, not 0.
        Assert.Equal(0.01f, health.GetPercent());
        health.Minus(5);
        Assert.True(hero.isDead);
        // Clears the flag by hand to see whether another hit on empty health would trigger death
        // again.
        hero.isDead = false;
        health.Minus(5);
        Assert.False(hero.isDead);
    }

    [Fact]
    public void Heroes_have_ten_times_their_health_in_duels()
    {
        var hero = Enter(0);
        float whole = hero.stat.health.GetFinal();
        ((Duel)Battle.Instance).IsDuel = true;
        Assert.Equal(whole * 10, hero.stat.health.GetFinal());
    }

    [Theory]
    [InlineData(1, true), InlineData(0, false)]
    public void Only_Gamboge_has_a_last_stand_and_only_once(int id, bool saved)
    {
        var hero = Enter(id);
        hero.isPlaying = true;
        var health = hero.stat.health;
        hero.statPlayer.healthInvincialTime.Time = 3;
        // Leaves 5%. The last stand lifts that to 10% and makes the hero invincible for the 3
        // seconds set above.
        health.Minus(health.GetFinal() * 0.95f);
        Assert.Equal(saved ? 0.1f : 0.05f, health.GetPercent(), 0.011f);
        Assert.Equal(saved, hero.IsInvincialTime);
        Run(3.1f);
        // Low health after the first rescue must stay at 4%, without another invincible time.
        health.SetPercent(0.04f);
        Assert.Equal(0.04f, health.GetPercent(), 0.011f);
        Assert.False(hero.IsInvincialTime);
    }

    [Fact]
    public void Combo_count_resets_after_one_second()
    {
        var hero = Enter(0);
        var totals = new List<int>();
        EventDispatcher.Instance.RegisterListener(EventID.ComboHit, (_, total) => totals.Add((int)total!));
        var damage = (PlayerPhysicalDamage)hero.stat.physicalDamage;
        damage.comboHit = hero.statPlayer.comboHit;
        hero.statPlayer.comboHit.Percent = 0.02f;
        for (int i = 0; i < 10; i++) hero.statPlayer.comboHit.AddCombo();
        // Ten hits at 2% each give a factor of 1 + 10 * 0.02 = 1.2.
        Assert.Equal(damage.FinalValue * 1.2f, damage.GetFinal(), 0.01f);
        Run(1.1f);
        // Listeners are also told about the reset, with a total of 0.
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 0], totals);
        Assert.Equal(damage.FinalValue, damage.GetFinal());

        hero.statPlayer.comboHit.AddCombo();
        hero.UpdateInfo();
        // Leaves a combo running on purpose: new stats must start at 0 and must not leave a second
        // ComboHit on the object.
        Assert.Single(hero.Object.Components.OfType<ComboHit>());
        Assert.Equal(0, hero.statPlayer.comboHit.Total);
    }

    [Fact]
    public void Philosopher_stone_revives_once_and_only_if_it_restores_health()
    {
        var stone = Enter(0).statPlayer.philosopherStone;
        stone.AddBonus(new(0, 0.1f));
        // With no health to restore it refuses, and this attempt doesn't use up the single
        // revival.
        Assert.False(stone.Reborn());
        stone.PercentRebornHp = 0.5f;
        stone.PercentHpToDamage = 0.1f;
        Battle.Instance.GetPlayer()!.stat.health.SetPercent(0.4f);
        Assert.Equal(160, stone.GetFinal(100), 0.01f);
        Assert.True(stone.Reborn());
        // The restored share is added to the present health: 0.4 + 0.5 = 0.9.
        Assert.Equal(0.9f, Battle.Instance.GetPlayer()!.stat.health.GetPercent(), 0.011f);
        Assert.False(stone.Reborn());
    }

    [Fact]
    public void Effects_never_occur_at_rate_0_and_always_at_rate_1()
    {
        var hero = Enter(0);
        var steal = new LifeSteal();
        steal.AddBonus(new(0, 0.1f));
        Assert.Equal(0, steal.GetFinalHealth(500));
        // Rates of 1.1 lie above any random draw from 0 to 1, so the effects below are certain.
        steal.Rate = 1.1f;
        Assert.Equal(50, steal.GetFinalHealth(500));
        var block = new BlockDamage(hero) { Rate = 1.1f };
        block.AddBonus(new(0.5f, 0));
        // Blocking subtracts half of the hero's physical defence from the damage.
        Assert.Equal(1000 - hero.stat.physicalDefense.FinalValue * 0.5f, block.GetFinal(1000), 0.01f);
        var dodge = new DodgeAttack(hero) { Rate = 1.1f };
        dodge.AddBonus(new(0, 0.3f));
        Assert.Equal(70, dodge.GetFinal(100), 0.01f);
        dodge.SetDodgeAttackLoopTime(2);
        // The first dodge has to wait for the full 2 seconds, and using it starts the wait again.
        Assert.False(dodge.CanDodge());
        Run(2.1f);
        Assert.True(dodge.CanDodge());
        Assert.False(dodge.CanDodge());
    }

    [Fact]
    public void Equipment_that_is_added_twice_keeps_its_first_level()
    {
        var worn = new Krelo.Combat.EquipmentController();
        worn.AddEquipment(EquipmentType.Weapon, level: 4);
        worn.AddEquipment(new Krelo.Profile.DataPlayerInGamePlay { w = 9, a = 2, r = 3, v = 5 });
        worn.SetEquipment(EquipmentType.Ring, level: 7);
        worn.SetEquipment(EquipmentType.None, level: 7);
        // The weapon keeps 4 and the later 9 is dropped, while SetEquipment replaces the ring's 3
        // by 7. None adds no entry, so four values remain.
        Assert.Equal([4, 2, 7, 5], worn.EquipmentDict.OrderBy(e => e.Key).Select(e => e.Value));
    }
}

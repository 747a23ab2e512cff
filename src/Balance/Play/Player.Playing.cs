/*
 * Picks and carries out one activity per call of PlayNext: a stage, a skip ticket or a side mode.
 * Each takes its cost from the wallet, pays gold and experience, and passes time, which can end
 * the session and the day. Results in stars, lastRewards, retryStrength and lastDefeat steer the
 * next choice. BuyShortcuts also uses UseSkipTicket and ExpectedReward when a day ends.
 */
using Krelo.Combat;

namespace Krelo.Balance;

// Which stage the player tries next, and the result.
sealed partial class Player
{
    /// <summary>
    /// With 15 stages per map, place 19 is stage 4 of map 1, both counted from 0.
    /// </summary>
    MapLevel StageOf(Goal goal) => data.campaign.listAllMap[goal.Place / Curve.Stages].listMapState[goal.Place % Curve.Stages];
    DataGameDifficult Difficulty(Goal goal) => data.listDataGameDifficult[UtilityGame.GetTypeMapId(StagePlan.TypeOf(goal.Difficulty))];

    /// <summary>Plays a stage and collects its rewards. Returns whether it was won.</summary>
    bool Play(Goal goal)
    {
        var stage = StageOf(goal);
        if (Held(TypeResourcesValue.Stamina) < stage.stamina)
        {
            SessionsWithoutStamina++;
            // This also refills stamina to at least MAX_STAMINA, so the stage is then played in
            // the next session, perhaps on the next day.
            EndSession();                                                               // no stamina left for today
        }
        Spend(TypeResourcesValue.Stamina, stage.stamina);
        attempts[goal] = attempts.GetValueOrDefault(goal) + 1;
        // The first kit stays as it was on the first try. The second is replaced on each try until
        // the stage is won, so it ends as the kit of the winning try.
        if (!stars.ContainsKey(goal)) KitsByStage[goal] = (KitsByStage.TryGetValue(goal, out var before) ? before.First : hero.Kit, hero.Kit);
        var shape = hero.Now;
        // The callback stands in only for stages of Normal not yet won. The simulation gets 0.9
        // instead of 1 if this stage was lost and no campaign stage has been won since.
        var match = fight != null && goal.Difficulty == 0 && !stars.ContainsKey(goal) ? fight(goal, hero.Kit)
            : new Match(data, shape, stage, StagePlan.TypeOf(goal.Difficulty), stage.timeInMap, luck, skill, lastDefeat == goal ? 0.9 : 1).Play();
        // Kills, enemies met, gold and experience count after a defeat too. Only the bonus and the
        // drops need a win.
        kills += match.Kills;
        metEnemies.UnionWith(stage.listEnemyId.Keys);
        GainExp(match.Exp);
        Earn(TypeResourcesValue.Gold, match.Gold * GoldTimes);
        if (match.Won)
        {
            int won = FightRules.Stars((float)match.SecondsLeft, stage.time3Star, stage.time2Star);
            var (gold, exp) = Bonus(goal, won);
            // Stored without GoldTimes, because UseSkipTicket applies the factor of its own
            // moment.
            lastRewards[goal] = (match.Gold, match.Exp);
            lastDefeat = null;
            // Must come before stars is updated, or no win would look like the first. Level and
            // stats are those after the experience of this win.
            if (!stars.ContainsKey(goal))
                First[goal] = new(match, Minutes, attempts[goal], hero.Level + 1, hero.Gear.Average(), hero.Now, gold, match.Gold + gold, match.Exp + exp,
                    earned[(int)TypeResourcesValue.Soul]);
            stars[goal] = Max(stars.GetValueOrDefault(goal), won);
        }
        else
        {
            lastDefeat = goal;
            Defeats.Add((Minutes, goal));
        }
        // Comes last because it can end the day, whose record should include this result.
        PassTime(match.Minutes + Assumptions.MenuMinutes);
        return match.Won;
    }

    /// <summary>Collects the stage's bonus and its drops. Returns the bonus.</summary>
    (int Gold, int Exp) Bonus(Goal goal, int won)
    {
        var stage = StageOf(goal);
        var difficulty = Difficulty(goal);
        int gold = FightRules.StageBonus(stage.rwGold, difficulty.gold, won), exp = FightRules.StageBonus(stage.rwExp, difficulty.exp, won);
        Earn(TypeResourcesValue.Gold, gold);
        GainExp(exp);
        // Groups with a total rate of 100 or more are given once only. The others are drawn at
        // each win, with the rate in percent: 25 drops in one win out of four.
        if (goal.Place > 0)                                                             // the first stage drops nothing
            foreach (var group in data.accessoriesData.allMapDropData[goal.Place].GetDataDropByTypeMap(StagePlan.TypeOf(goal.Difficulty))!)
                if (group.totalRate >= 100 ? uniqueRewards.Add(group) : luck.NextDouble() * 100 < group.totalRate)
                {
                    // Rates are read as running totals: with 20, 50 and 100, a draw of 35 picks
                    // the second item. The last item is the fallback.
                    double draw = luck.NextDouble() * group.totalRate;
                    Receive(group.reward.Find(item => item.rate > draw) ?? group.reward[^1]);
                }
        return (gold, exp);
    }

    /// <summary>One activity: the campaign on Normal first, then the harder difficulties, then old stages for gold.</summary>
    void PlayNext()
    {
        // Levels count from 0, so this begins at displayed level 10. NewDay refills the list.
        if (sideModes.Count > 0 && bestLevel > 8 && Held(TypeResourcesValue.Stamina) > 30 && luck.NextDouble() < 0.25)
        {
            PlaySideMode();
            return;
        }
        double strength = hero.Now.Strength / newHeroStrength;
        for (int d = 0; d < Curve.Difficulties; d++)
        {
            // The first stage not yet won on this difficulty, or -1 if all are won.
            int place = Enumerable.Range(0, StagePlan.Places).FirstOrDefault(place => !stars.ContainsKey(new(d, place)), -1);
            if (place < 0) continue;
            var goal = new Goal(d, place);
            double caution = d > 0 ? Assumptions.HardConfidence : Defeats.Count > 0 ? Assumptions.LaterConfidence : Assumptions.FirstConfidence;
            // Too weak for this stage, so the next difficulty is considered. Both the estimate and
            // the threshold left by earlier defeats must be met.
            if (strength < Max(caution * StagePlan.RequiredStrength(place, d), retryStrength.GetValueOrDefault(goal)))
                continue;
            var below = goal with { Difficulty = d - 1 };
            if (d > 0 && stars.GetValueOrDefault(below) < 3)                            // three stars unlock the next difficulty
            {
                // Already won with fewer than three stars, the lower difficulty is replayed for
                // the missing ones. Not won at all, this difficulty is passed over.
                if (!stars.ContainsKey(below)) continue;
                Play(below);
                return;
            }
            // The first defeat sets no threshold. From the second on, a loss at strength 9.5 means
            // waiting for 10.26.
            if (!Play(goal) && attempts[goal] > 1) retryStrength[goal] = strength * 1.08;        // retries with more strength
            return;
        }
        // Reached when no new stage is within reach. Only wins fill lastRewards, so at least one
        // must have come before.
        var best = lastRewards.Keys.MaxBy(ExpectedReward);
        if (Held(TypeResourcesValue.Skip) < 1 || stars[best] < 3 || Held(TypeResourcesValue.Stamina) < 10)
        {
            Play(best);
            return;
        }
        Spend(TypeResourcesValue.Skip, 1);
        Spend(TypeResourcesValue.Stamina, StageOf(best).stamina);
        UseSkipTicket(best);
        PassTime(0.2);
    }

    /// <summary>Reward of a stage, by which the player chooses where to earn gold.</summary>
    double ExpectedReward(Goal goal) => lastRewards[goal].Gold + lastRewards[goal].Exp + StageOf(goal).rwGold * Difficulty(goal).bonusGold;

    /// <summary>
    /// Repeats the match rewards of the last win and adds the bonus for three stars, with new draws
    /// for drops. The caller pays the price, passes the time and picks a stage with three stars.
    /// </summary>
    void UseSkipTicket(Goal goal)
    {
        Earn(TypeResourcesValue.Gold, lastRewards[goal].Gold * GoldTimes);
        GainExp(lastRewards[goal].Exp);
        Bonus(goal, 3);
    }

    /// <summary>Plays a raid, survival or a Ladder fight between stages. The campaign can be finished without them.</summary>
    void PlaySideMode()
    {
        var plan = sideModes[0];
        // Removed before the check for its unlocking, so a mode that is still locked is used up
        // without cost or time.
        sideModes.RemoveAt(0);
        if (plan.StartsWith("raid") && IsUnlocked(Feature.Raid))
        {
            // The last character is the index of the raid map, so "raid 2" gives 2. The last stage
            // in the list that the displayed level allows is played.
            var raid = data.campaign.listRaidMap[plan[^1] - '0'].listMapState.FindLast(stage => bestLevel + 1 >= stage.levelRequier)!;
            Spend(TypeResourcesValue.Stamina, 10);
            var match = new Match(data, hero.Now, raid, raid.typeMap, raid.timeInMap, luck, skill).Play();
            Earn(TypeResourcesValue.Gold, match.Gold);
            GainExp(match.Exp);
            // Gold and experience are paid even after a defeat, these rewards only after a win.
            if (match.Won) raid.reward.ForEach(Receive);
            PassTime(match.Minutes + Assumptions.MenuMinutes);
        }
        else if (plan == "survival" && IsUnlocked(Feature.Survival))
        {
            Spend(TypeResourcesValue.Stamina, data.survivalPlayCondition.staminaCost);
            // Survival isn't simulated: its length is fixed, and its worth follows from the
            // strength expected at the hero's level, not from the actual equipment.
            double minutes = SidePlan.SurvivalSeconds / 60, worth = SidePlan.SurvivalPay * minutes * Curve.IncomeFactor(Curve.HeroStrength(hero.Level));
            var prize = data.survivalPrize.GetPrize((int)SidePlan.SurvivalSeconds);
            Earn(TypeResourcesValue.Gold, (int)(prize.X + worth * Curve.GoldPerMinute));
            Earn(TypeResourcesValue.Soul, (int)prize.Y);
            GainExp(worth * Curve.ExpPerMinute);
            PassTime(minutes + Assumptions.MenuMinutes);
        }
        else if (plan == "ladder" && IsUnlocked(Feature.Ladder))
            PassTime(2 + Assumptions.MenuMinutes);
    }
}

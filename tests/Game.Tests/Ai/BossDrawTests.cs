/*
 * Samples the choice of attacks without fighting: Idle places a boss with its Brain switched off
 * at a set distance from the hero, and Draw asks that Brain for many choices in a row. The tests
 * then compare the drawn indices with the lists for near and far, or with the health limits of
 * each attack. Health is set directly between the samples. One test differs, as it performs a real
 * attack and follows the strength it gives.
 */
using Krelo.Ai;
using Krelo.Data;

namespace Krelo.Tests.Ai;

/// <summary>Checks how bosses choose their attacks by distance and health.</summary>
public class BossDrawTests : FieldTest
{
    const int Queen = 15, Notice = 38, Spider = 46;

    public BossDrawTests()
    {
        Hero.LoadDataHero(new() { l = 66, n = Hero.Object.Name });
        Hero.UpdateInfo();
        Run(1.5f);
    }

    static List<int> Draw(EnemyController boss, int times)
    {
        var drawn = new List<int>();
        for (int i = 0; i < times; i++)
        {
            // ClearAttack makes the next choice and leaves it in indexAttack; as the attack isn't
            // performed, hundreds of draws take no time on the stage.
            boss.Brain!.ClearAttack();
            drawn.Add(boss.Brain.indexAttack);
        }
        return drawn;
    }

    static EnemyController Idle(int id, float away)
    {
        var boss = Gallery.TestField.Spawn(id, 4);
        boss.Brain!.Enabled = false;
        boss.Object.X = Hero.positionX + away;
        return boss;
    }

    [Theory]
    [InlineData(Notice), InlineData(Spider)]
    public void Attack_depends_on_the_distance_and_is_never_repeated(int id)
    {
        var boss = Idle(id, 0);
        var mind = (BossAIByWeight)boss.Brain!;
        boss.Object.X = Hero.positionX + mind.deltaAttackRangeOrBite;                      // exactly this distance still counts as near
        var close = Draw(boss, 200);
        Assert.Subset(mind.attackBite.Select(a => a.index).ToHashSet(), close.ToHashSet());
        boss.Object.X += 0.1f;
        var far = Draw(boss, 200);
        Assert.Subset(mind.attackRange.Select(a => a.index).ToHashSet(), far.ToHashSet());
        // Pairs each draw with its successor, also across the change from near to far, so the last
        // near attack may not come again as the first far one.
        Assert.DoesNotContain(close.Concat(far).Zip(close.Concat(far).Skip(1)), pair => pair.First == pair.Second);
    }

    [Fact]
    public void Spider_uses_nest_and_web_only_at_lower_health()
    {
        var spider = Idle(Spider, 6);
        bool Uses(int index, float health)
        {
            spider.stat.health.SetPercent(health);
            return Draw(spider, 200).Contains(index);
        }
        // The limits are tried from both sides: attack 4 is missing at 80.4% and appears at 79.9%,
        // attack 5 likewise around 60%.
        Assert.Equal((false, true, false, true), (Uses(4, 0.804f), Uses(4, 0.799f), Uses(5, 0.604f), Uses(5, 0.599f)));
    }

    [Fact]
    public void Repeated_approval_lasts_longer_but_doesnt_stack()
    {
        var notice = Gallery.TestField.Spawn(Notice, 5);
        Until(() => notice.CanHurt);
        var config = ObjectDataManager.Instance.immortalBoss5Config;
        float Strength() => notice.stat.physicalDamage.GetFinal();
        float before = Strength();
        void Approve()
        {
            // Ends whatever the boss is doing, so that attack 4 can be started by hand.
            notice.Brain!.CancelAttack();
            notice.AttackTarget(4);
            Until(() => notice.IsSince("e_Immortal", "never") || Strength() > 1.01f * before, 3);
            Run(1);
        }
        Approve();
        Approve();
        // Two approvals that stacked would multiply by atk twice and miss this range.
        Assert.Equal(before * config.atk, Strength(), 0.02f * before);
        // Waits up to twice the configured time, because the second approval may lengthen the
        // effect.
        Until(() => Strength() < 1.01f * before, 2 * config.time + 1);
        Assert.Equal(before, Strength(), 0.01f * before);
    }

    [Fact]
    public void One_time_attack_comes_at_half_health()
    {
        var queen = Idle(Queen, 3);
        var all = queen.Attacks;
        int turn = Array.FindIndex(all, a => a.isTurn);
        Assert.DoesNotContain(Draw(queen, 100), i => i == turn || all[i].below < 1);
        queen.stat.health.SetPercent(0.5f);
        var late = Draw(queen, 100);
        // Falling to half health makes the turn the very next choice, and it may not come again in
        // the other 99 draws.
        Assert.Equal((turn, 1), (late[0], late.Count(i => i == turn)));
        // Attacks with a lower health limit above 0 belong to the time before the turn and are
        // gone after it.
        Assert.DoesNotContain(late.Skip(1), i => all[i].above > 0);
        Assert.Contains(late, i => i != turn && all[i].below < 1);
        queen.RecoveryFullHP();
        queen.Brain!.BeginLife();                          // a new life begins like the first
        queen.stat.health.SetPercent(0.4f);
        Assert.Equal(turn, Draw(queen, 1)[0]);
    }
}

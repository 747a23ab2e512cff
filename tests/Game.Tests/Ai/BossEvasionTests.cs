/*
 * Measures how much health a boss's attack takes from a hero who stands still or jumps in time.
 * Lost gives the boss a single attack with one clip, starts it by hand and taps the jump key
 * shortly before each hit window. The constructor turns HealsHero off, so that the loss stays
 * measurable. Falling objects are tested separately, by starting the skill above the hero and then
 * moving him aside.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Tests.Ai;

/// <summary>Checks that players can evade the attacks of bosses.</summary>
public class BossEvasionTests : FieldTest
{
    const int Queen = 15, Inn = 23;

    public BossEvasionTests()
    {
        ((Gallery.TestField)Battle.Instance).HealsHero = false;
        Run(1.5f);
    }

    /// <summary>Share of health that one attack of a boss takes from a hero who jumps this many seconds before each hit; 0 for a hero who doesn't
    /// jump.</summary>
    float Lost(int id, string clip, float away, float leaps = 0)
    {
        var boss = Gallery.TestField.Spawn(id, away);
        boss.Brain!.Enabled = false;
        boss.Object.X = Hero.positionX + away;
        boss.LookAt(Hero.positionX);
        // The inn needs far longer than the others before it can be used.
        Run(id == Inn ? 4 : 0.1f);
        // Replaces the boss's attacks by one whose only step plays the clip, so index 0 below is
        // sure to mean it.
        boss.list_a_attack = [new() { rangeAttack = new(0, 14), stepAttack = [new() { typeStep = TypeStep.Attack, nameAnim = clip }] }];
        Hero.RecoveryFullHP();
        float health = Hero.stat.health.Hp;
        boss.isAttack = false;
        boss.AttackTarget(0);
        var blows = boss.skeletonAnimation.Kind!.Find(clip)!.HitWindows;
        for (float t = 0; boss.isAttack && t < 6; t += Clock.Tick)
        {
            // Taps within a span of 0.05 seconds. For a window from 0.6 and leaps of 0.2, that is
            // while the clip's time lies between 0.4 and 0.45. Strikes play on track 1.
            if (leaps > 0
                && boss.skeletonAnimation.Playing(1) is { } strike
                && blows.Any(b => strike.Time > b.From - leaps && strike.Time < b.From - leaps + 0.05f))
                stage.Service<Input>().Tap(Key.K);
            stage.Update();
        }
        float lost = (health - Hero.stat.health.Hp) / health;
        // Clears the field, as one test calls this method several times.
        boss.SetDeactive();
        Battle.Instance.listEnemies.Clear();
        Run(1);
        return lost;
    }

    [Fact]
    public void Jump_evades_the_low_cut_but_not_the_high_one()
    {
        Assert.True(Lost(Queen, "pass", 3) > 0);
        Assert.Equal(0, Lost(Queen, "pass", 3, leaps: 0.12f));
        Assert.Equal(0, Lost(Queen, "pass", 3, leaps: 0.22f));                  // it doesn't hit higher than it is visible
        Assert.Equal(0, Lost(Queen, "pass_high", 3));
        Assert.True(Lost(Queen, "pass_high", 3, leaps: 0.1f) > 0);
    }

    [Fact]
    public void Jump_evades_the_stomp()
    {
        Assert.True(Lost(Inn, "stomp", 3) > 0);
        Assert.Equal(0, Lost(Inn, "stomp", 3, leaps: 0.2f));
    }

    [Theory]
    [InlineData(0, true), InlineData(1.5f, false), InlineData(-1.5f, false)]
    public void Falling_objects_leave_gaps(float aside, bool hurts)
    {
        var inn = Gallery.TestField.Spawn(Inn, 9);
        inn.Brain!.Enabled = false;
        Run(4);
        inn.targetTransform = Hero.Object;
        var roof = SmartPool.Instance.Spawn("Skill/RoofSnow", Hero.Object.WorldPosition).Get<SkillObjectController>()!;
        roof.characterController = inn;
        roof.RunEvent();
        Hero.RecoveryFullHP();
        Run(0.1f);
        // He steps aside after the skill has started at his old place: 1.5 to either side must be
        // a gap, while staying there must hurt.
        Hero.Object.X += aside;
        Run(3);
        Assert.Equal(hurts, Hero.stat.health.GetPercent() < 1);
    }
}

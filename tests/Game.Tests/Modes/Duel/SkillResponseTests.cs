/*
 * Measures over simulated matches how often a rival answers the hero's skill with his own.
 * CountResponses repeats the same scene for one rival: both fighters rest, stand close together,
 * and the hero uses his skill while the rival's is ready. The test adds up the counts of five
 * rivals and checks the share.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Tests.Modes;

/// <summary>A hero is invulnerable while he uses a skill. Rivals answer with a skill of their own, but only now and then, and after a human reaction
/// time.</summary>
public class SkillResponseTests() : DuelTestBase(3)
{
    const int LanternSkill = 1300;

    [Fact]
    public void Rival_answers_some_skills_after_a_reaction_time()
    {
        // 5 rivals with 25 tries make 125 scenes, so between 10 and 56 answers pass.
        const int heroes = 5, times = 25;
        int answered = Enumerable.Range(0, heroes).Sum(theirs => CountResponses(theirs, times));
        Assert.InRange(answered / (float)(heroes * times), 0.08f, 0.45f);
    }

    int CountResponses(int theirs, int times)
    {
        const float blink = 0.25f, longest = 2;
        var own = DuelScene.Fighter(0);
        own.sl = [LanternSkill, 3];
        var match = Begin(own, DuelScene.Fighter(theirs));
        var (hero, rival) = (match.mController, match.eController!);
        int answered = 0;
        for (int i = 0; i < times; i++)
        {
            // Setting the last use to now keeps the rival from starting a skill during the pause.
            Recover(rival, ready: false);
            Wait(1);
            Until(() => !rival.isSkill, 5);
            Wait(1);
            // The hero is placed towards the middle of the field: a rival at 4 gets him at 2.2.
            hero.Object.X = rival.positionX + (rival.positionX > 0 ? -1.8f : 1.8f);
            Recover(hero, ready: true);
            Recover(rival, ready: true);
            hero.skillController.UseSkillIndex(0);
            Assert.True(hero.isSkill);
            float waited = 0;
            for (; hero.isSkill && !rival.isSkill && waited < longest; waited += Clock.Tick)
                stage.Update();
            if (!rival.isSkill) continue;
            Assert.True(waited >= blink, $"after {waited} s");
            answered++;
        }
        return answered;
    }

    void Recover(PlayerController who, bool ready)
    {
        who.RecoveryFullHP();
        foreach (var skill in who.skillController.ListSkillActive) skill.UsedTime = ready ? double.MinValue : stage.Clock.Now;
    }
}

/*
 * Runs single conditions and actions of AI scripts in a live match between two heroes. The
 * constructor begins the match, switches off Auto for the hero on the enemy side, takes hold of
 * its AI and gives it the other hero as target. The tests then set positions, states, charms or
 * stats and put questions through Ask, or let an action act and read the requests that it leaves
 * in the AI.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Tests.Modes;
using Move = Krelo.Ai.Move;

namespace Krelo.Tests.Ai;

/// <summary>Checks conditions and actions of AI scripts. The AI's hero, Gamboge, stands near the left wall, and its target, Madder, near the right
/// one.</summary>
public class AINodeTests : DuelTestBase
{
    readonly PlayerController own, other;
    readonly PlayerAI ai;

    public AINodeTests()
    {
        var match = Begin();
        (own, other) = (match.eController!, match.mController);
        own.autoController.SetAutoPlayer(false);
        ai = PlayerAI.Of(own)!;
        ai.AssureListEnemies();
        // The target is set by hand, so that questions about the enemy are answered for this hero.
        ai.eController = other;
        PlaceHeroes(AIBase.leftBox + 1, AIBase.rightBox - 1);
    }

    void PlaceHeroes(float mine, float theirs)
    {
        (own.Object.X, other.Object.X) = (mine, theirs);
        // Each hero gets true if it stands to the right of the other, so the two face each other;
        // at equal positions both get false.
        own.FlipPlayer(mine > theirs);
        other.FlipPlayer(theirs > mine);
    }

    /// <summary>Checks a condition for the AI's hero and for its target.</summary>
    (bool Own, bool Other) Ask(AIDecision question)
    {
        // The first answer uses the applyFor with which the question came. The question then keeps
        // Enemy, so each call needs a new one; a second call with the same object would ask about
        // the target twice.
        bool own = question.Decide(ai.stateController);
        question.applyFor = AIDecision.Type.Enemy;
        return (own, question.Decide(ai.stateController));
    }

    [Fact]
    public void Jump_is_followed_by_an_attack_in_the_air()
    {
        ((PlayerAttackPlayerAI)ai).SetIdle(10);           // no other requests
        ai.Jump();
        Assert.True(ai.isJump);
        int updates = 0;
        while (!ai.isAttack && updates++ < 60) ai.UpdateAI(Engine.Clock.Tick);
        // If no attack comes, the loop leaves updates at 61, which is out of range. The lower
        // bound rejects an attack that starts together with the jump.
        Assert.InRange(updates, 5, 20);
    }

    [Fact]
    public void Conditions_about_positions()
    {
        // Each hero is 1 away from its wall, so within the distance of 2.
        Assert.Equal((true, false), Ask(new IsPosition { position = IsPosition.Position.Left, distance = 2 }));
        Assert.Equal((false, true), Ask(new IsPosition { position = IsPosition.Position.Right, distance = 2 }));
        Assert.Equal((false, false), Ask(new IsPosition { position = IsPosition.Position.Mid, distance = 2 }));
        Assert.Equal((true, false), Ask(new IsLeftRight { leftRight = IsLeftRight.LeftRight.Left }));
        Assert.Equal((false, true), Ask(new IsLeftRight { leftRight = IsLeftRight.LeftRight.Right }));
        float away = other.positionX - own.positionX;
        // With a gap of 10 the ranges are 0 to 11, 0 to 9 and 11 to 12, and only the first
        // contains the gap.
        Assert.Equal([true, false, false], new[] { (0, away + 1), (0, away - 1), (away + 1, away + 2) }.Select(range =>
            new InMultipleRangeAttack { minValue = range.Item1, multipleValue = range.Item2 }.Decide(ai.stateController)));
        // The target is now 3 away from the middle, just beyond the distance of 2.
        PlaceHeroes(AIBase.MiddleBox, AIBase.MiddleBox + 3);
        Assert.Equal((true, false), Ask(new IsPosition { position = IsPosition.Position.Mid, distance = 2 }));
    }

    [Fact]
    public void Conditions_about_heroes_and_their_actions()
    {
        Assert.Equal((true, false), Ask(new IsHeroClass { heroClass = 1 }));
        Assert.Equal((false, true), Ask(new IsHeroClass { heroClass = 0 }));
        Assert.Equal((false, false), Ask(new IsAttack()));
        other.Begin(HeroState.Attack);
        // An attack doesn't count as a skill, and the hero may still move during it.
        Assert.Equal(((false, true), (false, false), (true, true)), (Ask(new IsAttack()), Ask(new IsSkill()), Ask(new CanMove())));
        other.Begin(HeroState.SkillLoop);
        Assert.Equal(((false, true), (false, true)), (Ask(new IsSkill()), Ask(new IsSkillLoop())));
        // Without this the target would still count as using a skill, and the expected (true,
        // false) for IsSkill would fail.
        other.End(HeroState.SkillLoop);
        own.Begin(HeroState.Skill);
        Assert.Equal(((true, false), (false, false), (false, true)), (Ask(new IsSkill()), Ask(new IsSkillLoop()), Ask(new CanMove())));
    }

    [Fact]
    public void Condition_tells_charms_for_attack_from_those_for_defence()
    {
        // The levels are decoys. Here 51 is the level of charm 26, while the target has 51 as a
        // charm and 26 as a level. A condition that read levels as charms would answer true for
        // both heroes.
        own.ListAccessories.AddRange([26, 51, 1, 0]);      // pairs: the second one is a level
        other.ListAccessories.AddRange([1, 26, 51, 0]);
        Assert.Equal((true, false), Ask(new IsUseAccessory { type = IsUseAccessory.AttackDefend.Attack }));
        Assert.Equal((false, true), Ask(new IsUseAccessory { type = IsUseAccessory.AttackDefend.Defend }));
    }

    [Fact]
    public void Conditions_about_strength()
    {
        own.stat.physicalDamage.BaseValue *= 3;
        Assert.Equal((true, false), Ask(new IsPowerGreater()));
        Assert.Equal((false, false), Ask(new IsPowerGreater { deltaPower = int.MaxValue }));
        float blow = other.stat.physicalDefense.GetFinal(own.stat.physicalDamage.GetFinal());
        // With 1000 health and blows of 100 this asks about 11 attacks, one more than needed. The
        // target can't do the same in that number, because only the AI's hero has tripled damage.
        Assert.Equal((true, false), Ask(new IsNumberAttackKill { times = other.stat.health.GetFinal() / blow + 1 }));
    }

    sealed class FakePotion : IBonusItem
    {
        public Engine.SceneObject Object { get; } = new("cup");
        public bool isTake => false;
    }

    /// <summary>The hero stands to the right of the middle, with all targets further to the right; then everything is mirrored.</summary>
    [Theory]
    [InlineData(Move.Target.Left, -1, -1), InlineData(Move.Target.Right, 1, 1), InlineData(Move.Target.Mid, -1, 1)]
    [InlineData(Move.Target.Enemy, 1, -1), InlineData(Move.Target.BonusItem, 1, -1)]
    public void Move_leads_to_its_target_or_away_from_it(Move.Target target, int way, int wayInMirror)
    {
        var cup = new FakePotion();
        // The field is static, so the cup reaches the AI without being placed in the match.
        PlayerAI.itemBonus = cup;
        foreach (int side in (int[])[1, -1])
            foreach (bool runs in (bool[])[true, false])
                foreach (bool flees in (bool[])[false, true])
                {
                    // On side 1 the hero is at +2 from the middle, the cup at +3 and the enemy at
                    // +4; on side -1 the signs change. Cup and enemy thus lie in the same
                    // direction, and the middle in the opposite one.
                    PlaceHeroes(AIBase.MiddleBox + 2 * side, AIBase.MiddleBox + 4 * side);
                    cup.Object.X = AIBase.MiddleBox + 3 * side;
                    // Fleeing is expected to lead back across the middle, whatever the target.
                    // Otherwise the direction comes from the test data: for Mid it is -1 at +2,
                    // and 1 at -2.
                    int right = flees ? -side : side > 0 ? way : wayInMirror;
                    var move = new Move { target = target, method = flees ? Move.Method.Far : Move.Method.Near,
                        transform = runs ? Move.Transform.Run : Move.Transform.Move };
                    // One AI serves all eight combinations, so requests of the previous one must
                    // not be left when the next is checked.
                    ai.Reset();
                    move.Act(ai.stateController);
                    // Walking to the middle gives a move request even without Run, and -1 means
                    // that no skill is requested. In the other cases skill 4, the dash, is
                    // expected, with flipChar being true for left.
                    if (runs || target == Move.Target.Mid && !flees) Assert.Equal((right, -1), (ai.moveInput, ai.skillInput));
                    // dashes in the direction in which it looks; it always flees to the left
                    else Assert.Equal((flees || right < 0, 4), (own.flipChar, ai.skillInput));
                }
    }
}

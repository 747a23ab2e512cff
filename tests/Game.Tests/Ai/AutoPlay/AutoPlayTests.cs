/*
 * Checks which AI a hero gets in each mode, and how the switches of Auto decide which of its
 * requests reach the input. Enter makes a hero from its template and provides a battle that
 * reports the wanted mode. The tests then make requests directly on the AI and compare what
 * autoController holds with what inputHandler passes on.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;

namespace Krelo.Tests.Ai;

/// <summary>Checks which heroes get an AI, and the switches of Auto.</summary>
public class AutoPlayTests : FieldTest
{
    sealed class FakeBattle(TypeMode mode) : Battle
    {
        public override TypeMode CurrentModePlay => mode;
    }

    PlayerController Enter(TypeMode mode, int hero = 0, bool isEnemy = false)
    {
        var character = stage.Templates.Make(HeroTemplates.Path(hero))!.Get<PlayerController>()!;
        character.isEnemy = isEnemy;
        // The mode is known only from this battle, so the AI may be looked up only after this
        // call.
        stage.Provide<Battle>(new FakeBattle(mode));
        return character;
    }

    /// <summary>
    /// Heroes 0 and 4 get the Slash minds, 2 and 3 the Shooter ones. In PVPMode only the enemy gets
    /// an AI, while in TeamBattle a hero that is no enemy has one as well.
    /// </summary>
    [Theory]
    [InlineData(TypeMode.PVEMode, 0, false, typeof(SlashAttackEnemyAI))]
    [InlineData(TypeMode.SurvivalMode, 2, false, typeof(ShooterAttackEnemyAI))]
    [InlineData(TypeMode.TrickMode, 4, false, typeof(SlashAttackEnemyAI))]
    [InlineData(TypeMode.RaidMode, 3, false, typeof(ShooterAttackEnemyAI))]
    [InlineData(TypeMode.PVPMode, 0, false, null)]
    [InlineData(TypeMode.PVPMode, 0, true, typeof(SlashAttackPlayerAI))]
    [InlineData(TypeMode.Ladder, 3, true, typeof(ShooterAttackPlayerAI))]
    [InlineData(TypeMode.TeamBattle, 2, false, typeof(ShooterAttackPlayerAI))]
    [InlineData(TypeMode.TryingHero, 0, false, null)]
    public void Mode_determines_the_AI_of_a_hero(TypeMode mode, int hero, bool isEnemy, Type? mind) =>
        Assert.Equal(mind, Enter(mode, hero, isEnemy).autoController.aiBase?.GetType());

    [Fact]
    public void Hero_without_an_AI_gets_no_requests()
    {
        var hero = Enter(TypeMode.TryingHero);
        hero.autoController.SetAutoPlayer(true);
        hero.autoController.Update(0.1f);
        // No request means 0 for moving but -1 for skills, since 0 would be a skill's index.
        Assert.Equal((0, -1, false, false),
            (hero.autoController.MoveInput, hero.autoController.SkillInput, hero.autoController.IsAttack, hero.autoController.IsJump));
        Assert.Equal(-1, hero.inputHandler.SkillInput);
    }

    [Fact]
    public void Switching_Auto_off_clears_its_requests()
    {
        var hero = Enter(TypeMode.PVEMode);
        var auto = hero.autoController;
        var mind = PlayerAI.Of(hero)!;
        auto.SetAutoPlayer(true);
        mind.Dash();
        mind.Run(isLeft: true);
        auto.isAutoSkill = false;
        // Switching off only the skills leaves both requests standing: 4 for the dash and -1 for
        // running left.
        Assert.Equal((4, -1), (hero.inputHandler.SkillInput, hero.inputHandler.MoveInput));
        auto.isAutoAttack = false;
        // With both switches off the input is back at its idle values, and the next check shows
        // that the requests themselves are gone, not just held back.
        Assert.Equal((-1, 0), (hero.inputHandler.SkillInput, hero.inputHandler.MoveInput));
        Assert.Equal((-1, 0), (auto.SkillInput, auto.MoveInput));
    }

    [Fact]
    public void Auto_for_skills_alone_doesnt_attack()
    {
        var hero = Enter(TypeMode.PVEMode);
        hero.autoController.ActiveAutoSkill(true);
        PlayerAI.Of(hero)!.Attack();
        // The AI's request is recorded, but the input handler doesn't pass it on while only skills
        // are automatic.
        Assert.True(hero.autoController.IsAttack);
        Assert.False(hero.inputHandler.IsAttack);
    }
}

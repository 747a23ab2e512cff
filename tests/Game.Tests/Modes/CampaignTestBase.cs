using Krelo.Balance;
using Krelo.Core;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>Base for tests that play campaign stages to their end, with the equipment that the balance plans for the hero.</summary>
abstract class CampaignTestBase(int seed) : MatchTestBase(seed)
{
    protected void Enter(int place, Kit kit, int hero = 0) =>
        Enter(place % UtilityGame.MAX_STAGE_IN_MAP + 1, kit.Level, kit.Gear, place / UtilityGame.MAX_STAGE_IN_MAP, hero, kit.Skills, kit.Charms);

    /// <param name="skill">Skill of the simulated player; null if the hero is on auto-play.</param>
    protected bool Fight(FighterSkill? skill, Action? watch = null)
    {
        var fighter = new SimpleFighter(stage, skill);
        if (skill == null) Hero.autoController.SetAutoPlayer(true);
        Until(() =>
        {
            if (skill != null) fighter.Play();
            watch?.Invoke();
            return Match.canBackToMenu;
        }, Match.timeToFinish + 10);
        if (!Match.isWinGame) Match.NoRevive();            // makes the defeat final, so that the next attempt is easier
        return Match.isWinGame;
    }
}

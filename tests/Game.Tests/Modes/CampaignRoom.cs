using Krelo.Balance;
using Krelo.Core;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>Base for tests that play campaign stages to their end, with the equipment that the balance plans for the hero.</summary>
abstract class CampaignRoom(int luck) : MatchRoom(luck)
{
    protected void Enter(int place, Kit kit, int hero = 0) =>
        Enter(place % UtilityGame.MAX_STAGE_IN_MAP + 1, kit.Level, kit.Gear, place / UtilityGame.MAX_STAGE_IN_MAP, hero, kit.Skills, kit.Charms);

    /// <param name="practice">Skill of the simulated player; null if the hero is on auto-play.</param>
    protected bool Fight(FighterSkill? practice, Action? watch = null)
    {
        var fighter = new SimpleFighter(stage, practice);
        if (practice == null) Hero.autoController.SetAutoPlayer(true);
        Until(() =>
        {
            if (practice != null) fighter.Play();
            watch?.Invoke();
            return Match.canBackToMenu;
        }, Match.timeToFinish + 10);
        if (!Match.isWinGame) Match.NoRevive();            // makes the defeat final, so that the next attempt is easier
        return Match.isWinGame;
    }
}

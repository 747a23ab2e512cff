using Krelo.Balance;
using Krelo.Core;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>Stages of the campaign, fought to their end with what the balance gives a hero.</summary>
abstract class CampaignRoom(int luck) : MatchRoom(luck)
{
    protected void Enter(int place, Kit kit, int hero = 0) =>
        Enter(place % UtilityGame.MAX_STAGE_IN_MAP + 1, kit.Level, kit.Gear, place / UtilityGame.MAX_STAGE_IN_MAP, hero, kit.Skills, kit.Charms);

    /// <param name="practice">Whoever has the keys; without him the hero plays by himself.</param>
    protected bool Fight(Practice? practice, Action? watch = null)
    {
        var fighter = new SimpleFighter(stage, practice);
        if (practice == null) Hero.autoController.SetAutoPlayer(true);
        Until(() =>
        {
            if (practice != null) fighter.Play();
            watch?.Invoke();
            return Match.canBackToMenu;
        }, Match.timeToFinish + 10);
        if (!Match.isWinGame) Match.NoRevive();            // the next try is easier
        return Match.isWinGame;
    }
}

using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>Stages fought with what a player has by then: with closed eyes, or by somebody who sees two blows of three, and is as eager with
/// blows and skills.</summary>
sealed class BlindRun : CampaignRoom
{
    /// <summary>He has the mouse in his hand in place of the keys.</summary>
    public const string Clicks = "clicks";

    static readonly Practice looks = new(2, 3, 0, 0.2f, Crowd: 1);

    readonly Player plan;

    public BlindRun(int luck, int last) : base(luck) => plan = new Player(ObjectDataManager.Instance, luck, Hand.Typical).Until(new(0, last));

    /// <summary>The share of his health that is left; none if he has lost.</summary>
    /// <param name="row">The keys that he presses; null if he looks.</param>
    public float Play(string? row, int place, int hero)
    {
        Enter(place, plan.Kits[new(0, place)].First, hero);
        Action play = row switch
        {
            null => new SimpleFighter(stage, looks).Play,
            Clicks => new BlindClicks(stage).Play,
            _ => new BlindHand(stage, row).Play,
        };
        while (!Match.isFinishGame)
        {
            play();
            stage.Update();
        }
        stage.Service<Input>().ReleaseAll();
        float left = Match.isWinGame ? Hero.stat.health.GetPercent() : 0;
        Until(() => Match.canBackToMenu, 30);
        if (left == 0) Match.NoRevive();
        return left;
    }
}

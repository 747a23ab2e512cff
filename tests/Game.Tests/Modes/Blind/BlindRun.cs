using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Modes;

/// <summary>Plays campaign stages with the equipment that a player has by then: either with a fixed row of keys, or with a simple AI that notices two of three
/// attacks.</summary>
sealed class BlindRun : CampaignTestBase
{
    /// <summary>In place of a row of keys: plays with the mouse.</summary>
    public const string Clicks = "clicks";

    static readonly FighterSkill attentiveSkill = new(2, 3, 0, 0.2f, Crowd: 1);

    readonly Player plan;

    public BlindRun(int seed, int last) : base(seed) => plan = new Player(ObjectDataManager.Instance, seed, PlayerSkill.Typical).Until(new(0, last));

    /// <summary>Plays a stage. Returns the share of health that is left, 0 after a defeat.</summary>
    /// <param name="row">The row of keys; null for the AI.</param>
    public float Play(string? row, int place, int hero)
    {
        Enter(place, plan.KitsByStage[new(0, place)].First, hero);
        Action play = row switch
        {
            null => new SimpleFighter(stage, attentiveSkill).Play,
            Clicks => new ClickingPlayer(stage).Play,
            _ => new BlindPlayer(stage, row).Play,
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

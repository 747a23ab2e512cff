using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A match with unusual input for some time. Then a normal AI takes over and must be able to finish it.</summary>
sealed class StubbornRun(int seed) : AnyMatchTestBase(seed)
{
    const int SkippedRounds = 60, StunInterval = 120, DashStunInterval = 20;     // rounds by which trick mode gets harder; average updates between two stuns, normally and in a dash
    const float MaxEndSeconds = 260, HugeAttack = 1e6f;

    readonly int number = seed;

    /// <summary>Returns null on success, else a description of the failure.</summary>
    /// <param name="place">A stage from 0 to 89. Raids and arenas derive their index from it; other modes ignore it.</param>
    public string? Play(MatchKind ground, int place, int hero, float stubborn)
    {
        var match = Open(ground, place, hero);
        var hand = new StubbornPlayer(stage, random);
        var rules = new MatchRules(stage);
        string Where(string what) => $"{ground} {place}, hero {hero}, seed {number}, after {stage.Clock.Now:0} s: {what}. {hand.Behaviour}.";
        for (float t = 0; t < stubborn && !match.isFinishGame; t += Clock.Tick)
        {
            hand.Play();
            if (random.Next(match.mController.inputHandler.isDash ? DashStunInterval : StunInterval) == 0) match.mController.Stun(0.2f);         // as by webs or ice
            stage.Update();
            match.mController.stat.SetFullHp();
            match.TotalTimePlay = 0;
            if (rules.FindBrokenRule() is { } broken) return Where(broken);
        }
        return End(match, hand, rules) is { } stuck ? Where(stuck) : null;
    }

    /// <summary>Finishes the match. In a mode that can't be won the hero waits to be defeated, except in trick mode, which continues only if he
    /// plays.</summary>
    string? End(ManagerModeBase match, StubbornPlayer hand, MatchRules rules)
    {
        var fighter = new SideFighter(stage);
        bool canWin = match is ManagerStageMode;
        if (match is ManagerTrickMode theatre) theatre.CheatRound(theatre.Round + SkippedRounds);
        for (float t = 0; !match.canBackToMenu; t += Clock.Tick)
        {
            if (t > MaxEndSeconds) return $"the fight doesn't end; {match.listEnemies.Count} are left";
            if (hand.IsInterrupted || !canWin && match is not ManagerTrickMode) hand.ReleaseInput();
            else fighter.Play();
            stage.Update();
            if (canWin && !match.isFinishGame)
            {
                match.mController.stat.SetFullHp();
                match.mController.bonusAttack = HugeAttack;
            }
            if (rules.FindBrokenRule() is { } broken) return broken;
        }
        return match.typeGameOver == TypeGameOver.TimeOver ? $"he ran out of time; {match.listEnemies.Count} are left" : null;
    }
}

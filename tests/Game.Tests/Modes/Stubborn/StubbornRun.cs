using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>One fight of a stubborn player. Some time it is his; then he plays as others do, and the fight must come to its end.</summary>
sealed class StubbornRun(int seed) : GroundRoom(seed)
{
    const int Harder = 60, Mishaps = 120, InDash = 20;     // rounds of the theatre; updates between two of them
    const float LongestEnd = 260, Mighty = 1e6f;

    readonly int number = seed;

    /// <summary>Null if all went as it must.</summary>
    /// <param name="place">A stage from 0 to 89, a room of a raid, an arena, or nothing.</param>
    public string? Play(Ground ground, int place, int hero, float stubborn)
    {
        var match = Open(ground, place, hero);
        var (hand, laws) = (new StubbornHand(stage, mood), new FightLaws(stage));
        string Where(string what) => $"{ground} {place}, hero {hero}, seed {number}, after {stage.Clock.Now:0} s: {what}. {hand.Whim}.";
        for (float t = 0; t < stubborn && !match.isFinishGame; t += Clock.Tick)
        {
            hand.Play();
            if (mood.Next(match.mController.inputHandler.isDash ? InDash : Mishaps) == 0) match.mController.Stun(0.2f);         // webs, ice, a ladle
            stage.Update();
            match.mController.stat.SetFullHp();
            match.TotalTimePlay = 0;
            if (laws.Broken() is { } broken) return Where(broken);
        }
        return End(match, hand, laws) is { } stuck ? Where(stuck) : null;
    }

    /// <summary>Now he wants to see the end of it. Where nobody can win he waits to be beaten; the theatre only goes on for whoever plays.</summary>
    string? End(ManagerModeBase match, StubbornHand hand, FightLaws laws)
    {
        var fighter = new SideFighter(stage);
        bool canWin = match is ManagerStageMode;
        if (match is ManagerTrickMode theatre) theatre.CheatRound(theatre.Round + Harder);
        for (float t = 0; !match.canBackToMenu; t += Clock.Tick)
        {
            if (t > LongestEnd) return $"the fight doesn't end; {match.listEnemies.Count} are left";
            if (hand.IsAsked || !canWin && match is not ManagerTrickMode) hand.Rest();
            else fighter.Play();
            stage.Update();
            if (canWin && !match.isFinishGame)
            {
                match.mController.stat.SetFullHp();
                match.mController.bonusAttack = Mighty;
            }
            if (laws.Broken() is { } broken) return broken;
        }
        return match.typeGameOver == TypeGameOver.TimeOver ? $"he ran out of time; {match.listEnemies.Count} are left" : null;
    }
}

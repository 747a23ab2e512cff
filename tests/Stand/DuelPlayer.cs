using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Stand;

/// <summary>A simulated player in a duel: sees everything with a delay, decides a few times per second, and holds the keys in between.</summary>
sealed class DuelPlayer(Stage stage, ManagerPVPMode duel, HumanLimits limits, int seed)
{
    const float Arm = 2, Shot = 6, Crowded = 1.9f, Danger = 3, Wall = 2, Under = 0.35f, FarForCup = 3, FarFromRival = 3.3f;
    const double Leaves = 0.35, Passes = 0.25, BacksOff = 0.4;

    readonly record struct Seen(double At, float Rival, bool Strikes, SceneObject? Cup);

    static readonly Key[] skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    readonly Input input = stage.Service<Input>();
    readonly Random mood = new(seed);
    readonly Queue<Seen> eyes = new();
    readonly bool shoots = Shoots(duel.mController), isShotAt = Shoots(duel.eController!);
    Seen last;
    double decides, walksUntil;
    bool wasStriking, evades, wantsCup;
    SceneObject? cup;

    PlayerController Me => duel.mController;

    static bool Shoots(PlayerController hero) => hero.Kind.Reach > 5;
    bool Chance(float share) => mood.NextSingle() < share;

    /// <summary>Called once before each update of the stage.</summary>
    public void Play()
    {
        double now = stage.Clock.Now;
        if (duel.isGameFinished || duel.eController is not { } rival)
        {
            input.ReleaseAll();
            return;
        }
        eyes.Enqueue(new(now, rival.positionX, rival.isAttack || rival.isSkill, PlayerAI.HasBonusItem ? PlayerAI.itemBonus!.Object : null));
        while (eyes.Count > 0 && eyes.Peek().At <= now - limits.ReactionTime) last = eyes.Dequeue();
        if (last.At == 0 || now < decides) return;
        decides = now + limits.DecisionInterval * (0.8 + 0.4 * mood.NextDouble());
        foreach (var key in skills) input.Press(key, false);
        input.Press(Key.L, false);
        input.Press(Key.K, false);
        if (!Evade(now) && now >= walksUntil && !Drink()) Fight(now);
    }

    /// <summary>Evades a noticed attack: shooters retreat, the others dash through the opponent.</summary>
    bool Evade(double now)
    {
        float away = last.Rival - Me.positionX;
        bool strikes = last.Strikes && MathF.Abs(away) < Danger;
        if (strikes && !wasStriking) evades = Chance(limits.EvadeShare);
        wasStriking = strikes;
        if (!strikes || !evades) return false;
        evades = false;
        if (shoots) LeaveBehind(away); else Walk(away);
        Dash();
        walksUntil = now + (shoots ? Leaves : Passes);
        return true;
    }

    bool Drink()
    {
        if (last.Cup != cup) (cup, wantsCup) = (last.Cup, last.Cup != null && Chance(limits.PotionShare));
        if (!wantsCup || cup is not { IsDestroyed: false }) return false;
        float way = cup.WorldPosition.X - Me.positionX, far = MathF.Abs(way);
        if (far >= limits.PotionRange) return false;
        Walk(far < Under ? 0 : way);
        if (far > FarForCup) Dash();
        return true;
    }

    void Fight(double now)
    {
        float away = last.Rival - Me.positionX, far = MathF.Abs(away);
        if (isShotAt && last.Strikes && far >= Danger && Chance(limits.EvadeShare)) input.Press(Key.K);          // jumps over a projectile
        if (shoots && far < Crowded && limits.EvadeShare > 0)
        {
            if (LeaveBehind(away) || Chance(limits.SkillChance)) Dash();
            walksUntil = now + BacksOff;
        }
        else if (far > (shoots ? Shot : Arm))
        {
            Walk(away);
            if (far > FarFromRival && !shoots && Chance(limits.SkillChance)) Dash();
        }
        else
        {
            Walk(Me.flipChar != away < 0 ? away : 0);
            int ready = Enumerable.Range(0, skills.Length).LastOrDefault(IsReady, -1);
            bool casts = ready >= 0 && Chance(limits.SkillChance);
            input.Press(Key.J, !casts);
            if (casts) input.Press(skills[ready]);
        }
    }

    bool IsReady(int slot) => Me.skillController.GetSkill(slot) is { } skill && stage.Clock.Now > skill.UsedTime + skill.DataLevel.timeCoolDown;

    /// <summary>Retreats, or goes past the opponent if there is a wall. Returns whether there is.</summary>
    bool LeaveBehind(float away)
    {
        bool isCornered = (away > 0 ? Me.positionX - AIBase.leftBox : AIBase.rightBox - Me.positionX) < Wall;
        Walk(isCornered ? away : -away);
        return isCornered;
    }

    void Walk(float way)
    {
        input.Press(Key.J, false);
        input.Press(Key.D, way > 0);
        input.Press(Key.A, way < 0);
    }

    void Dash()
    {
        if (Me.inputHandler.CanDash) input.Press(Key.L);
    }
}

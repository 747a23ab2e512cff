/*
 * Plays one hero of a duel by pressing keys, as a person with limited reflexes would. Each call of
 * Play stores a snapshot of the opponent and takes over those older than the reaction time. When
 * the next decision is due, it tries evasion, then a potion, then the fight, and the keys chosen
 * stay pressed until a later decision changes them. Only the snapshot is delayed: the own position
 * and skills are read as they are now.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Stand;

/// <summary>A simulated player in a duel: sees everything with a delay, decides a few times per second, and holds the keys in between.</summary>
sealed class DuelPlayer(Stage stage, ManagerPVPMode duel, HumanLimits limits, int seed)
{
    const float MeleeReach = 2, Shot = 6, RetreatDistance = 1.9f, DangerDistance = 3, WallDistance = 2, PickupDistance = 0.35f, DashToPotionDistance = 3, DashToRivalDistance = 3.3f;
    const double RetreatSeconds = 0.35, PassSeconds = 0.25, BackOffSeconds = 0.4;

    readonly record struct Observation(double At, float Rival, bool IsAttacking, SceneObject? Potion);

    /// <summary>
    /// The index of a key is also the slot that IsReady passes to GetSkill.
    /// </summary>
    static readonly Key[] skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    readonly Input input = stage.Service<Input>();
    readonly Random random = new(seed);
    readonly Queue<Observation> observations = new();
    readonly bool isShooter = IsShooter(duel.mController), isRivalShooter = IsShooter(duel.eController!);
    Observation last;
    double nextDecision, walksUntil;
    bool wasStriking, willEvade, wantsPotion;
    SceneObject? potion;

    PlayerController Me => duel.mController;

    static bool IsShooter(PlayerController hero) => hero.Kind.Reach > 5;
    bool Chance(float share) => random.NextSingle() < share;

    /// <summary>Called once before each update of the stage.</summary>
    public void Play()
    {
        double now = stage.Clock.Now;
        if (duel.isGameFinished || duel.eController is not { } rival)
        {
            input.ReleaseAll();
            return;
        }
        observations.Enqueue(new(now, rival.positionX, rival.isAttack || rival.isSkill, PlayerAI.HasBonusItem ? PlayerAI.itemBonus!.Object : null));
        // Skips to the newest snapshot that is old enough. With a reaction time of 0.25 s, at 10 s
        // that is the last one taken up to 9.75 s.
        while (observations.Count > 0 && observations.Peek().At <= now - limits.ReactionTime)
            last = observations.Dequeue();
        // Until a first snapshot has aged enough, At is 0 and nothing is decided.
        if (last.At == 0 || now < nextDecision) return;
        // The factor runs from 0.8 to 1.2, so an interval of 0.28 s becomes 0.224 to 0.336 s.
        nextDecision = now + limits.DecisionInterval * (0.8 + 0.4 * random.NextDouble());
        foreach (var key in skills) input.Press(key, false);
        input.Press(Key.L, false);
        input.Press(Key.K, false);
        // Evasion may interrupt a walk begun earlier, while the other two wait for walksUntil;
        // otherwise they would turn the hero round in the middle of a retreat.
        if (!Evade(now) && now >= walksUntil && !FetchPotion()) Fight(now);
    }

    /// <summary>Evades a noticed attack: shooters retreat, the others dash through the opponent.</summary>
    bool Evade(double now)
    {
        float away = last.Rival - Me.positionX;
        bool strikes = last.IsAttacking && MathF.Abs(away) < DangerDistance;
        // Drawn once, when an attack is first noticed. Drawing in each decision would raise the
        // share: 0.33 over three decisions comes to about 0.7.
        if (strikes && !wasStriking) willEvade = Chance(limits.EvadeShare);
        wasStriking = strikes;
        if (!strikes || !willEvade) return false;
        willEvade = false;
        if (isShooter) Retreat(away); else Walk(away);
        Dash();
        walksUntil = now + (isShooter ? RetreatSeconds : PassSeconds);
        return true;
    }

    bool FetchPotion()
    {
        // One draw per potion, repeated only when the observed object changes, so a potion once
        // ignored stays ignored.
        if (last.Potion != potion) { potion = last.Potion; wantsPotion = last.Potion != null && Chance(limits.PotionShare); }
        if (!wantsPotion || potion is not { IsDestroyed: false }) return false;
        float way = potion.WorldPosition.X - Me.positionX, far = MathF.Abs(way);
        if (far >= limits.PotionRange) return false;
        // Zero releases both direction keys, so the hero stands still on the potion.
        Walk(far < PickupDistance ? 0 : way);
        if (far > DashToPotionDistance) Dash();
        return true;
    }

    void Fight(double now)
    {
        float away = last.Rival - Me.positionX, far = MathF.Abs(away);
        if (isRivalShooter && last.IsAttacking && far >= DangerDistance && Chance(limits.EvadeShare)) input.Press(Key.K);          // jumps over a projectile
        if (isShooter && far < RetreatDistance && limits.EvadeShare > 0)
        {
            // In a corner the dash is certain, as the way leads past the opponent; elsewhere it
            // depends on SkillChance.
            if (Retreat(away) || Chance(limits.SkillChance)) Dash();
            walksUntil = now + BackOffSeconds;
        }
        else if (far > (isShooter ? Shot : MeleeReach))
        {
            Walk(away);
            if (far > DashToRivalDistance && !isShooter && Chance(limits.SkillChance)) Dash();
        }
        else
        {
            // Moves only if flipChar does not match the side of the opponent; else the hero
            // stands.
            Walk(Me.flipChar != away < 0 ? away : 0);
            // The highest ready slot wins; -1 means that none is ready.
            int ready = Enumerable.Range(0, skills.Length).LastOrDefault(IsReady, -1);
            bool casts = ready >= 0 && Chance(limits.SkillChance);
            // Must follow Walk, which releases this key.
            input.Press(Key.J, !casts);
            if (casts) input.Press(skills[ready]);
        }
    }

    bool IsReady(int slot) => Me.skillController.GetSkill(slot) is { } skill && stage.Clock.Now > skill.UsedTime + skill.DataLevel.timeCoolDown;

    /// <summary>Retreats, or goes past the opponent if there is a wall. Returns whether there is.</summary>
    bool Retreat(float away)
    {
        // Measures the room behind the hero: with the opponent to the right (away > 0), the
        // distance to the left wall.
        bool isCornered = (away > 0 ? Me.positionX - AIBase.leftBox : AIBase.rightBox - Me.positionX) < WallDistance;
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

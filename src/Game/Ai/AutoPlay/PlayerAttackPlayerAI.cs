using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>The AI of a hero against another hero. Now and then it pauses, or picks up a potion.</summary>
public partial class PlayerAttackPlayerAI : PlayerAI
{
    public struct IdleData
    {
        public bool isIdling;
        public float time;
    }

    /// <summary>Abilities of an opponent: share of attacks noticed; reaction time, seconds until a potion is noticed, and seconds of rest between combos;
    /// additional distance to go for a potion; probability of responding to attacks with a skill.</summary>
    readonly record struct Ability(float Attention, float Reaction, float PotionDelay, float RestSeconds, float PotionDistance, float ResponseChance)
    {
        public static readonly Ability
            Beginner = new(Attention: 0.5f, Reaction: 0.18f, PotionDelay: 1.1f, RestSeconds: 2.2f, PotionDistance: -0.4f, ResponseChance: 0.3f),
            Master = new(Attention: 0.8f, Reaction: 0.16f, PotionDelay: 0.2f, RestSeconds: 0, PotionDistance: 0.2f, ResponseChance: 0.5f);

        public static Ability At(float practice)
        {
            float Between(float first, float last) => float.Lerp(first, last, practice);
            var (from, to) = (Beginner, Master);
            return new(Between(from.Attention, to.Attention), Between(from.Reaction, to.Reaction), Between(from.PotionDelay, to.PotionDelay),
                Between(from.RestSeconds, to.RestSeconds), Between(from.PotionDistance, to.PotionDistance), Between(from.ResponseChance, to.ResponseChance));
        }
    }

    /// <summary>Duel points of the player up to which opponents are beginners, and from which on they are masters. Players start in between, with 1,000: a few
    /// wins bring much harder opponents, a few defeats easier ones.</summary>
    const float BeginnerPoints = 900, MasterPoints = 1190;
    /// <summary>Seconds of attacking after which it needs a rest.</summary>
    const float TiredAfter = 0.6f;
    /// <summary>Probability of evading past the opponent where a step back would do as well.</summary>
    const float PassChance = 0.3f;

    public static float PracticeOf(int points) => Math.Clamp((points - BeginnerPoints) / (MasterPoints - BeginnerPoints), 0, 1);

    IdleData idleData;
    Ability? ability;
    IBonusItem? cup;
    double cupSince, restStart = double.MinValue;
    float lastAttackingSeconds;

    /// <summary>Experience of an opponent, 0 to 1. Null if AIs fight each other; they need no rest.</summary>
    public float? Practice { set => ability = value is { } practice ? Ability.At(practice) : null; }

    protected override float Attention => ability?.Attention ?? base.Attention;
    protected override float Reaction => ability?.Reaction ?? base.Reaction;

    /// <summary>Whether the hero rests after attacking: for this time in seconds, and longer for less experienced opponents.</summary>
    public bool IsResting(float time, float restFactor) => mController.Stage.Clock.Now < restStart + time + (ability?.RestSeconds ?? 0) * restFactor;

    /// <summary>Whether a potion has fallen, and the AI has noticed it.</summary>
    public bool SeesCup
    {
        get
        {
            double now = mController.Stage.Clock.Now;
            if (!HasBonusItem) cup = null;                 // the next potion may reuse the same object
            else if (cup != itemBonus) { cup = itemBonus; cupSince = now; }
            return cup != null && now >= cupSince + (ability?.PotionDelay ?? 0);
        }
    }

    public PlayerAttackPlayerAI(PlayerController pController) : base(pController) => stateController = new(this, AIScripts.Instance.Find(GetAI(pController)));

    /// <summary>Picks one of the hero's scripts for duels.</summary>
    static string GetAI(PlayerController hero) => hero.startStatePVPs[RandNumber.Random(0, hero.startStatePVPs.Length)];

    /// <summary>Whether it has noticed a potion within this distance. Experienced opponents go farther.</summary>
    public bool IsCupNear(float distance) => SeesCup && GetDistanceItem() <= distance + (ability?.PotionDistance ?? 0);

    /// <summary>Mostly evades away from the opponent: if it always passed behind, both would only keep turning round.</summary>
    public override void Dodge(bool past) => base.Dodge(past && RandNumber.Random01() < PassChance);

    public override void EnableAI() { }

    public override void UpdateAI(float time)
    {
        if (IsMute) return;
        if (NeedFindEnemy)
        {
            FindEnemy();
            return;
        }
        ObserveOpponent();
        UpdateRuning(time);
        UpdateJumping();
        if (AttackingSeconds == 0 && lastAttackingSeconds > TiredAfter) restStart = mController.Stage.Clock.Now;
        lastAttackingSeconds = AttackingSeconds;
        if (!IsIdling)
        {
            stateController.UpdateAI();
            return;
        }
        if (HasBonusItem) EatBonus();
        idleData.time -= time;
        if (idleData.time <= 0) idleData.isIdling = false;
    }

    public void SetIdle(float time)
    {
        idleData.time = time;
        idleData.isIdling = true;
    }

    public bool IsIdling => idleData.isIdling;

    public override void MoveToPosition(float x)
    {
        if (IsIdling) RunToPosition(x); else base.MoveToPosition(x);
    }

    /// <summary>Whether the hero stands behind the opponent.</summary>
    public bool IsBackEnemy => eController && IsBehind(mController, eController!);

    /// <summary>Whether a character stands behind the other one.</summary>
    public static bool IsBehind(BaseCharacterController character, BaseCharacterController other) =>
        other.flipChar ? other.positionX < character.positionX : other.positionX > character.positionX;
}

/// <summary>For heroes with melee weapons.</summary>
public sealed class SlashAttackPlayerAI(PlayerController pController) : PlayerAttackPlayerAI(pController);

/// <summary>For heroes with ranged weapons.</summary>
public sealed class ShooterAttackPlayerAI(PlayerController pController) : PlayerAttackPlayerAI(pController);

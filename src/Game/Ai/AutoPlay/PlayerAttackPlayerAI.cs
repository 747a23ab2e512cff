using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>The mind of a hero against another one. Now and then it takes a breath, or goes for a cup.</summary>
public partial class PlayerAttackPlayerAI : PlayerAI
{
    public struct IdleData
    {
        public bool isIdling;
        public float time;
    }

    /// <summary>What somebody can do: the share of dangers that he sees; seconds until he believes his eyes, until he has noticed a cup, and of his rest
    /// between two chains of blows; how much farther he goes for a cup; and how often he answers what he is struck with by a skill.</summary>
    readonly record struct Ability(float Attention, float Reaction, float Notices, float Rests, float Farther, float Answers)
    {
        public static readonly Ability Beginner = new(0.5f, 0.18f, 1.1f, 2.2f, -0.4f, 0.3f), Master = new(0.8f, 0.16f, 0.2f, 0, 0.2f, 0.5f);

        public static Ability At(float practice)
        {
            float Between(float first, float last) => float.Lerp(first, last, practice);
            var (from, to) = (Beginner, Master);
            return new(Between(from.Attention, to.Attention), Between(from.Reaction, to.Reaction), Between(from.Notices, to.Notices),
                Between(from.Rests, to.Rests), Between(from.Farther, to.Farther), Between(from.Answers, to.Answers));
        }
    }

    /// <summary>Points in duels up to which rivals are beginners, and from which on they are masters. Everybody begins in between, with 1,000: some wins in a
    /// row bring rivals who must be looked at, some defeats easier ones.</summary>
    const float BeginnerPoints = 900, MasterPoints = 1190;
    /// <summary>Who has struck so long needs a rest.</summary>
    const float Tiring = 0.6f;
    /// <summary>How often he slips past the other one, where he could as well step back.</summary>
    const float Passes = 0.3f;

    public static float PracticeOf(int points) => Math.Clamp((points - BeginnerPoints) / (MasterPoints - BeginnerPoints), 0, 1);

    IdleData idleData;
    Ability? ability;
    IBonusItem? cup;
    double cupSince, restsSince = double.MinValue;
    float struck;

    /// <summary>How much a rival has practised, from 0 to 1. Nobody says it of those who only fight each other: they know no rest.</summary>
    public float? Practice { set => ability = value is { } practice ? Ability.At(practice) : null; }

    protected override float Attention => ability?.Attention ?? base.Attention;
    protected override float Reaction => ability?.Reaction ?? base.Reaction;

    /// <summary>He has struck for a while and takes a breath: so many seconds, and more if he has practised little.</summary>
    public bool IsResting(float time, float tires) => mController.Stage.Clock.Now < restsSince + time + (ability?.Rests ?? 0) * tires;

    /// <summary>A cup has fallen, and he has seen it.</summary>
    public bool SeesCup
    {
        get
        {
            double now = mController.Stage.Clock.Now;
            if (!HasBonusItem) cup = null;                 // the next one may be the same object again
            else if (cup != itemBonus) (cup, cupSince) = (itemBonus, now);
            return cup != null && now >= cupSince + (ability?.Notices ?? 0);
        }
    }

    public PlayerAttackPlayerAI(PlayerController pController) : base(pController) => stateController = new(this, Minds.Instance.Find(GetAI(pController)));

    /// <summary>One of his ways to fight a duel.</summary>
    static string GetAI(PlayerController hero) => hero.startStatePVPs[RandNumber.Random(0, hero.startStatePVPs.Length)];

    /// <summary>He has seen a cup, and it lies so near. Masters go farther.</summary>
    public bool IsCupNear(float distance) => SeesCup && GetDistanceItem() <= distance + (ability?.Farther ?? 0);

    /// <summary>Whoever always came out behind the other one's back would make a duel a game of turning round.</summary>
    public override void Dodge(bool past) => base.Dodge(past && RandNumber.Random01() < Passes);

    public override void EnableAI() { }

    public override void UpdateAI(float time)
    {
        if (IsMute) return;
        if (NeedFindEnemy)
        {
            FindEnemy();
            return;
        }
        Watch();
        UpdateRuning(time);
        UpdateJumping();
        if (Busy == 0 && struck > Tiring) restsSince = mController.Stage.Clock.Now;
        struck = Busy;
        if (!IsIdling)
        {
            stateController.UpdateAI();
            return;
        }
        if (HasBonusItem) EatBonus();
        idleData.time -= time;
        if (idleData.time <= 0) idleData.isIdling = false;
    }

    public void SetIdle(float time) => (idleData.time, idleData.isIdling) = (time, true);
    public bool IsIdling => idleData.isIdling;

    public override void MoveToPosition(float x)
    {
        if (IsIdling) RunToPosition(x); else base.MoveToPosition(x);
    }

    /// <summary>The other one turns his back to its hero.</summary>
    public bool IsBackEnemy => eController && IsBehind(mController, eController!);

    /// <summary>Somebody stands behind another one's back.</summary>
    public static bool IsBehind(BaseCharacterController somebody, BaseCharacterController other) =>
        other.flipChar ? other.positionX < somebody.positionX : other.positionX > somebody.positionX;
}

/// <summary>Whoever strikes with what he holds.</summary>
public sealed class SlashAttackPlayerAI(PlayerController pController) : PlayerAttackPlayerAI(pController);

/// <summary>Whoever shoots.</summary>
public sealed class ShooterAttackPlayerAI(PlayerController pController) : PlayerAttackPlayerAI(pController);

using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>The mind of a hero against another one. Now and then it takes a breath, or goes for a cup.</summary>
public class PlayerAttackPlayerAI : PlayerAI
{
    public struct IdleData
    {
        public bool isIdling;
        public float time;
    }

    IdleData idleData;

    public PlayerAttackPlayerAI(PlayerController pController) : base(pController) => stateController = new(this, Minds.Now.Find(GetAI(pController)));

    /// <summary>One of his ways to fight a duel.</summary>
    static string GetAI(PlayerController hero) => hero.startStatePVPs[RandNumber.Random(0, hero.startStatePVPs.Length)];

    public override void EnableAI() { }

    public override void UpdateAI(float time)
    {
        if (IsMute) return;
        if (NeedFindEnemy)
        {
            FindEnemy();
            return;
        }
        UpdateRuning(time);
        UpdateJumping();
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

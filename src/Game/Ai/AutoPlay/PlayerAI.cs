using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A potion that AIs can pick up.</summary>
public interface IBonusItem
{
    SceneObject Object { get; }
    bool isTake { get; }
}

/// <summary>The AI of a hero. It runs a script of conditions and actions, and turns the result into inputs. This part has what it knows about the
/// match.</summary>
public abstract partial class PlayerAI : InputAI
{
    [PublicApi] public const float RANGE_ATTACK_SLASH = 2.3f, RANGE_ATTACK_SHOOTER = 20, INNER_RANGE_ATTACK_NORMAL = 0.55f, INNER_RANGE_ATTACK_SHOOTER = 2;

    /// <summary>The potion that was dropped last, shared by all AIs.</summary>
    public static IBonusItem? itemBonus { get => Stage.Current.Service<DroppedPotion>().Current; set => Stage.Current.Service<DroppedPotion>().Current = value; }

    sealed class DroppedPotion
    {
        public IBonusItem? Current;
    }

    public readonly int numSkills;
    /// <summary>The skill slot found by the last call of <see cref="CanUseSkill(int)"/>; -1 for none.</summary>
    public int SkillIndexCanUse;
    public AIStateController stateController = null!;
    /// <summary>Seconds since it has chosen its target or last attacked it.</summary>
    protected float timeCheckEnemy;
    BaseCharacterController? _petController;

    protected PlayerAI(PlayerController pController)
    {
        mController = pController;
        numSkills = pController.skillController.ListSkillActive.Count;
    }

    /// <summary>Returns the AI of a hero, or null.</summary>
    public static PlayerAI? Of(PlayerController? hero) => hero?.autoController.aiBase as PlayerAI;

    // ---- its hero

    public bool IsGamePlay => mController.isPlaying;
    public bool IsControl => mController.isControl;
    public bool IsDead => mController.isDead;
    public bool IsPlayerOutOfGate => mController.isOutOfGate;
    public bool IsSkill => mController.isSkill;
    public bool IsSkillLoop => mController.isSkillLoop;
    public bool IsAttack => mController.isAttack;
    public bool IsDash => mController.inputHandler.isDash;
    public bool IsMute => !IsGamePlay || !IsControl || IsDead || IsDash || IsPlayerOutOfGate;
    public bool IsAutoAttack => mController.autoController.isAutoAttack;
    public bool IsAutoSkill => mController.autoController.isAutoSkill;
    public float rangeAttack => mController.rangeAttack;
    public float innerRangeAttack => mController.innerRangeAttack;

    public bool CanJump => mController is { grounded: true, isJumpLanded: true, jumped: false, isAttack: false, inAir: false };
    public bool CanDash => !IsAttack && !IsSkill && mController.inputHandler.CanDash;

    public virtual bool CanUseSkill(int index)
    {
        SkillIndexCanUse = mController.skillController.CanUseSkill(index) ? index : -1;
        return SkillIndexCanUse >= 0;
    }

    /// <summary>Whether any skill can be used now. The last skills are the strongest, so they are checked first.</summary>
    public bool CanUseSkill()
    {
        for (int i = numSkills - 1; i >= 0; i--)
            if (CanUseSkill(i)) return true;
        return false;
    }

    // ---- targets, potions and companions

    public override bool NeedFindEnemy =>
        !eController || eController!.isDead || CheckEnemyOutOfGate(eController) && !IsAllEnemyOutOfGate;

    public static bool HasBonusItem => itemBonus is { isTake: false, Object.IsDestroyed: false };

    /// <summary>A companion of the other side: the first one found, for as long as it lives.</summary>
    public BaseCharacterController? petController
    {
        get
        {
            if (_petController && !_petController!.isDead) return _petController;
            _petController = null;
            foreach (var pet in Battle.Instance.listPets)
                if (pet && pet is { isDead: false, Master: { } owner } && owner.isEnemy != mController.isEnemy)
                    return _petController = pet;
            return null;
        }
    }

    /// <summary>Returns a thing by its kind: 0 is the target, 1 the potion, 2 the companion of the other side.</summary>
    SceneObject? ObjectOf(int type) => type switch { 0 => eController?.Object, 1 => itemBonus?.Object, _ => petController?.Object };

    float DistanceTo(int type, bool upwards = false)
    {
        if (type is < 0 or > 2) return 0;
        if (ObjectOf(type) is not { } thing || !thing) return float.MaxValue;
        return upwards ? GetDistanceVertical(thing.WorldPosition.Y) : GetDistance(thing.WorldPosition.X);
    }

    public bool InMultipleRangeAttack(float multiple, float inRange, int type) => DistanceTo(type) is var d && inRange <= d && d <= multiple;
    public bool InMultipleRangeAttackVertical(int type, float multiple, float inRange) =>
        DistanceTo(type, upwards: true) is var d && inRange <= d && d <= multiple;
    public bool IsOutMaxRangeAttack(float inRange, int type) => inRange < DistanceTo(type);
    public bool IsOutMinRangeAttack(float inRange, int type) => DistanceTo(type) < inRange;
    public float GetDistanceItem() => DistanceTo(1);
    [PublicApi] public float GetDistanceItemVertical() => DistanceTo(1, upwards: true);
}

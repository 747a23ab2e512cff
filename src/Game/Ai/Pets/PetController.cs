using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A companion: it fights beside its hero for a while and leaves. It can't be hurt.</summary>
public partial class PetController : BaseCharacterController
{
    /// <summary>Marks the player's own companion in duels.</summary>
    public SceneObject? playerTag;
    /// <summary>Distance from which on it runs to its target.</summary>
    public float initRangeSee = 4;
    /// <summary>Point that follows the figure when a clip moves it.</summary>
    public SceneObject? transformPosAnim;
    /// <summary>Height of its flight.</summary>
    public float flyHeight;
    /// <summary>Whether its entrance is over, so that it can act.</summary>
    public bool isFinishShowTime;
    public PlayerController? playerController;
    public Action? eventAttackFinish;
    public Vector2 rootScale;
    public bool isLoopAnim;
    /// <summary>Factor on the damage of its next hit; below 1, it counts as 1.</summary>
    public float reduceDamge = 1;
    /// <summary>Duration of its visit in seconds, and how many of them it spends in a rage.</summary>
    public float timeLife = 15, timeChangeRate;
    /// <summary>Share by which its rage increases its stats.</summary>
    public float percentRate;
    public float rate = 1;
    AutoPetController? _autoController;

    public override PlayerController? Master => playerController;

    [PublicApi] public StatPetController? statPet => stat as StatPetController;
    public PetSpineController petSpineController => (PetSpineController)spineController;
    public PetSoundController? petSoundController => soundController as PetSoundController;

    /// <summary>Runs its AI. If it is set to null, the next access creates a new one.</summary>
    [System.Diagnostics.CodeAnalysis.AllowNull]
    public AutoPetController autoController { get => _autoController ??= AutoPetController.GetInstance(this); set => _autoController = value; }

    protected internal override SpineController MakeSpine() => PetSpineController.GetPet(this);
    protected internal override TakeDamage MakeTakeDamage() => new PetTakeDamage(this);

    // ---- stats

    protected override void InitLevel() => _level = new PetLevel(dataLevel);

    /// <summary>Sets its level and the duration of its visit, which depend on the hero's skill.</summary>
    public virtual void GetInfoSkill()
    {
        if (playerController?.skillController is not { ListSkillActive: { Count: SkillController.MAX_SKILL } skills })
            return;
        var skill = skills[^1];
        Level.SetLevel(skill.Level);
        timeLife = (int)skill.DataLevel.duration;
        timeChangeRate = skill.DataLevel.rateChange;
        percentRate = skill.DataLevel.enumPassivePer;
    }

    public override void UpdateInfo()
    {
        if (playerController == null || dataLevel.Count == 0) return;
        var numbers = new StatPetController(this, playerController);
        numbers.InitStats(dataLevel[Math.Min(Level.Lv, dataLevel.Count - 1)], rate);
        stat = numbers;
        Object.Scale = rootScale * SizeFactor;
    }

    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);

    public override DamageAttack GetDamage(float bonusDamage)
    {
        var value = base.GetDamage(bonusAttack);
        value.reduceDamage = MathF.Max(1, reduceDamge);
        value.characterController = this;
        reduceDamge = 0;
        return value;
    }

    // ---- actions

    /// <summary>Called by the match once per update.</summary>
    public override void UpdateCharacter(float deltaTime)
    {
        autoController.Update(deltaTime);
        if (!isFinishShowTime || isDead || isAttack) return;
        Flip();
        Move(deltaTime);
    }

    /// <summary>Turns in the direction of its movement.</summary>
    public void Flip()
    {
        if (MoveDir.X > 0) FlipCharRight();
        else if (MoveDir.X < 0) FlipCharLeft();
    }

    public void FlipCharLeft() => Object.IsFlipped = flipChar = true;
    public void FlipCharRight() => Object.IsFlipped = flipChar = false;

    /// <summary>Plays one step of an attack.</summary>
    public void AttackTarget(int index, int istep, bool isLoop)
    {
        if (isDead || isAttack || petSpineController.GetAttack(index) is not { } attack) return;
        var step = attack.stepAttack[istep];
        if (attack.isReduceDamge) reduceDamge = attack.reduceDamge;
        isLoopAnim = isLoop;
        isAttack = true;
        SetSpeed(SpeedType.AttackSpeed, bonusSpeedAtk);    // also activates its hit areas
        spineController.ClearTrack(0);
        spineController.SetAnimation(1, step.nameAnim, isLoopAnim);
        soundController?.PlayAudioFileGeneral(step.anim_sound, step.loopAudio);
    }

    public void ControlFinishAllSound() => soundController?.FinishAllSound();
}

/// <summary>A small helper that a charm summons at regular intervals.</summary>
public sealed class SummonerController : PetController
{
    public override void GetInfoSkill()
    {
        if (playerController?.statPlayer.summoner is not { } charm) return;
        Level.SetLevel(charm.Level);
        timeLife = charm.Duration;
        timeChangeRate = 0;
        percentRate = 1;
    }
}

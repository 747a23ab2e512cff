using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>A companion: it comes, fights at the side of its hero for a while, and goes. Nothing can hurt it.</summary>
public partial class PetController : BaseCharacterController
{
    /// <summary>Marks the player's own in duels.</summary>
    public SceneObject? playerTag;
    /// <summary>From further away it runs up to its target.</summary>
    public float initRangeSee = 4;
    /// <summary>Where its clips carry it.</summary>
    public SceneObject? transformPosAnim;
    /// <summary>How high it flies.</summary>
    public float flyHeight;
    /// <summary>Its entrance is over: it may act.</summary>
    public bool isFinishShowTime;
    public PlayerController? playerController;
    public Action? eventAttackFinish;
    public Vector2 rootScale;
    public bool isLoopAnim;
    /// <summary>How much heavier its next hit is.</summary>
    public float reduceDamge = 1;
    /// <summary>The seconds that it stays, and how many of them it spends in a temper.</summary>
    public float timeLife = 15, timeChangeRate;
    /// <summary>How much stronger its temper makes it.</summary>
    public float percentRate;
    public float rate = 1;
    AutoPetController? _autoController;

    public override PlayerController? Master => playerController;

    [Offered] public StatPetController? statPet => stat as StatPetController;
    public PetSpineController petSpineController => (PetSpineController)spineController;
    public PetSoundController? petSoundController => soundController as PetSoundController;

    /// <summary>Runs its mind. Cleared, it gets a new one.</summary>
    [System.Diagnostics.CodeAnalysis.AllowNull]
    public AutoPetController autoController { get => _autoController ??= AutoPetController.GetInstance(this); set => _autoController = value; }

    protected internal override SpineController MakeSpine() => PetSpineController.GetPet(this);
    protected internal override TakeDamage MakeTakeDamage() => new PetTakeDamage(this);

    // ---- its strength

    protected override void InitLevel() => _level = new PetLevel(dataLevel);

    /// <summary>How strong it is, and how long it stays: its hero has learned that.</summary>
    public virtual void GetInfoSkill()
    {
        if (playerController?.skillController is not { ListSkillActive: { Count: SkillController.MAX_SKILL } skills }) return;
        var skill = skills[^1];
        Level.SetLevel(skill.Level);
        (timeLife, timeChangeRate, percentRate) = ((int)skill.DataLevel.duration, skill.DataLevel.rateChange, skill.DataLevel.enumPassivePer);
    }

    public override void UpdateInfo()
    {
        if (playerController == null || dataLevel.Count == 0) return;
        var numbers = new StatPetController(this, playerController);
        numbers.InitStats(dataLevel[Math.Min(Level.Lv, dataLevel.Count - 1)], rate);
        stat = numbers;
        Object.Scale = rootScale * Stature;
    }

    public override void SetCritDamage(DamageAttack attackValue) => SetIsCrit(attackValue);

    public override DamageAttack GetDamage(float bonusDamage)
    {
        var value = base.GetDamage(bonusAttack);
        (value.reduceDamage, value.characterController) = (MathF.Max(1, reduceDamge), this);
        reduceDamge = 0;
        return value;
    }

    // ---- what it does

    /// <summary>The match calls this once an update.</summary>
    public override void UpdateCharacter(float deltaTime)
    {
        autoController.Update(deltaTime);
        if (!isFinishShowTime || isDead || isAttack) return;
        Flip();
        Move(deltaTime);
    }

    /// <summary>Looks where it goes.</summary>
    public void Flip()
    {
        if (MoveDir.X > 0) FlipCharRight();
        else if (MoveDir.X < 0) FlipCharLeft();
    }

    public void FlipCharLeft() => Object.IsFlipped = flipChar = true;
    public void FlipCharRight() => Object.IsFlipped = flipChar = false;

    /// <summary>Plays one step of one of its attacks.</summary>
    public void AttackTarget(int index, int istep, bool isLoop)
    {
        if (isDead || isAttack || petSpineController.GetAttack(index) is not { } attack) return;
        var step = attack.stepAttack[istep];
        if (attack.isReduceDamge) reduceDamge = attack.reduceDamge;
        (isLoopAnim, isAttack) = (isLoop, true);
        SetSpeed(SpeedType.AttackSpeed, bonusSpeedAtk);    // which arms it, too
        spineController.ClearTrack(0);
        spineController.SetAnimation(1, step.nameAnim, isLoopAnim);
        soundController?.PlayAudioFileGeneral(step.anim_sound, step.loopAudio);
    }

    public void ControlFinishAllSound() => soundController?.FinishAllSound();
}

/// <summary>A creature that a charm calls, again and again.</summary>
public sealed class SummonerController : PetController
{
    public override void GetInfoSkill()
    {
        if (playerController?.statPlayer.summoner is not { } charm) return;
        Level.SetLevel(charm.Level);
        (timeLife, timeChangeRate, percentRate) = (charm.Duration, 0, 1);
    }
}

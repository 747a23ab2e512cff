using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A hero's skills in a match: cooldowns, use, and the effects of passive skills on hits. Each hero class has a subclass.</summary>
public abstract class SkillController : Component
{
    public enum StatusAnimState { Start, Finish }

    /// <summary>Skill slots on the screen: three skills, and the companion.</summary>
    public const int MAX_SKILL = 4;

    protected PlayerController control = null!;
    [PublicApi] protected StatusAnimState stateAnimSkill => control.isSkill ? StatusAnimState.Start : StatusAnimState.Finish;
    /// <summary>Strength of the lightning armour's reflected damage.</summary>
    protected SkillPassEquip sk_SkillActiveSpikeArmor;
    /// <summary>Whether the lightning armour is active.</summary>
    public bool isSK_SkillActiveSpikeArmor;

    List<SkillDataInGame>? _listSkillActive, _listSkillPassive;
    readonly DamageAttack reflection = new();
    protected int numberSkillActives;

    /// <summary>Creates the controller for the hero's class on the hero's object.</summary>
    public static SkillController GetInstance(PlayerController control) => control.Object.Add(control.Kind.MakeSkills());

    public virtual void Init(PlayerController control) => this.control = control;

    // ---- learned skills

    /// <summary>In the order of their slots.</summary>
    public List<SkillDataInGame> ListSkillActive => _listSkillActive ??= [];
    public List<SkillDataInGame> ListSkillPassive => _listSkillPassive ??= [];

    /// <param name="listSkills">Pairs of numbers: the skill's place in the skill tree times 100, and its level.</param>
    public void SetSkill(List<int> listSkills)
    {
        const int step = 100, beyond = 2000;
        var tables = ObjectDataManager.Instance;
        int nodes = tables.GetSkillsConnection(control.id).listSkills.Count;
        for (int i = 0; i + 1 < listSkills.Count; i += 2)
        {
            int code = listSkills[i], index = code / step;
            if (code is < 0 or >= beyond || index >= nodes || tables.GetSkill<Skill>(control.id, index) is not { DataLevel.Count: > 0 } skill)
                continue;
            int level = Math.Clamp(listSkills[i + 1], 0, skill.DataLevel.Count - 1);             // heroes of other players come from the server
            var item = new SkillDataInGame(index, tables.GetSkillData(control.id, index).skillId, skill.TypeName, skill.DataLevel[level]);
            switch (skill.Type)
            {
                case SkillType.Passive: ListSkillPassive.Add(item); break;
                case SkillType.Active:
                    item.Level = level;
                    item.SkillBase = skill as SkillActive;
                    item.UsedTime = -item.DataLevel.timeCoolDown;
                    ListSkillActive.Add(item);
                    break;
                default: Log.Error("Type Skill is not define: " + skill.Type); break;
            }
        }
        numberSkillActives = ListSkillActive.Count;
    }

    public SkillDataInGame? GetSkill(int index) => index >= 0 && index < ListSkillActive.Count ? ListSkillActive[index] : null;
    public int GetSkillIndex(int id)
    {
        int at = ListSkillActive.Count - 1;                // called all the time by the AI: must not allocate
        while (at >= 0 && ListSkillActive[at].SkillId != id) at--;
        return at;
    }

    // ---- using skills

    public bool CanUseSkill(int index) => !control.isAttack && GetSkill(index) is { } skill && IsReady(skill);

    /// <summary>Whether the skill could start now if the hero cancelled the current attack. Most skills need the ground; the companion can be called
    /// anywhere.</summary>
    public bool IsPossible(int index) =>
        !control.isSkill
            && GetSkill(index) is { } item
            && IsReady(item)
            && (control.grounded || index == MAX_SKILL - 1 || item.SkillBase is { IsAttackInAir: true });

    protected bool IsReady(SkillDataInGame skill) => Stage.Clock.Now > skill.UsedTime + skill.DataLevel.timeCoolDown;

    /// <summary>Uses slot 0, 1 or 2, if possible.</summary>
    public abstract void UseSkillIndex(int index);

    /// <summary>Starts the cooldown and shows it on the screen.</summary>
    protected void StartCoolDown(int slot, SkillDataInGame skill)
    {
        skill.UsedTime = Stage.Clock.Now;
        Battle.Instance.SetCoolDownSkill(control, slot, skill.DataLevel.timeCoolDown);
    }

    protected void CountUse(SkillDataInGame skill)
    {
        if (!control.isEnemy && !Battle.Instance.isTryingHero) Battle.Instance.AddUsedSkillTime(skill.SkillId.ToString(), 1);
    }

    /// <summary>Uses slot 3: calls the companion.</summary>
    public void UseUltiSkill()
    {
        const int ultimate = MAX_SKILL - 1;
        if (Battle.Instance.IsTutorialPlaying || control.isAttack) return;
        if (GetSkill(ultimate) is not { } skill || !IsReady(skill)) return;
        StartCoolDown(ultimate, skill);
        CountUse(skill);
        PlayCompanionGesture();
        Battle.Instance.SpawnPet(control.isEnemy);
    }

    /// <summary>Plays the gesture for calling the companion. It doesn't interrupt the hero.</summary>
    protected virtual void PlayCompanionGesture() { }

    /// <summary>Called in every update while a looping skill runs.</summary>
    public virtual void UpdateSkill() { }

    /// <summary>Cancels the running skill because the hero was stopped or restarts. Nothing that it has created may stay.</summary>
    public virtual void CancelSkill() { }
    /// <summary>Ends the running skill because the hero starts something else.</summary>
    internal virtual void EndSkillEarly() { }

    /// <summary>Called when a clip on the attack track has ended during a skill.</summary>
    public virtual void EndAnimation(TrackEntry state) { }

    // ---- damage

    public float GetSkillDamage(SkillDataInGame item) => item.DataLevel.Attack;

    /// <summary>Rolls the magic damage that passive skills and charms add to a skill.</summary>
    public float GetPassiveMagicDamage()
    {
        var stat = control.statPlayer;
        float damage = stat.physicalDamage.GetFinal(), magic = 0;
        if (stat.magicDamage.Enable) magic += stat.magicDamage.GetFinalDamage(damage);
        if (stat.addMagicDamageAccessory.Enable) magic += stat.addMagicDamageAccessory.GetFinalDamage(damage);
        return magic;
    }

    public void GetPassiveMagicDamage(DamageAttack damageTake)
    {
        if (!Battle.Instance.IsFightingMode && GetPassiveMagicDamage() is not 0 and var magic)
            damageTake.damageMagic = magic;
    }

    public void GetPassLifeSteal(DamageAttack damageTake)
    {
        const float least = 1;
        var stat = control.statPlayer;
        if (!stat.lifeSteal.Enable) return;
        if (Battle.Instance.IsFightingMode && (control.isEnemy ? Battle.Instance.GetPlayer() : Battle.Instance.GetEnemy()) is { isSkill: true })
            return;
        if (stat.lifeSteal.GetFinalHealth(damageTake.damage) is > least and var heal) stat.AddHealth(heal, control.posShowLostHp);
    }

    public void GetPassiveDesolator(DamageAttack damageTake)
    {
        if (control.statPlayer.desolator is { Enable: true } desolator) damageTake.desolatorValue = desolator.GetFinalDamage(damageTake.damage);
    }

    /// <summary>Applies the effects of passive skills to an outgoing hit.</summary>
    public void GetDamageSkillPassive(DamageAttack damageTake)
    {
        if (damageTake.isSkill)
        {
            GetPassiveMagicDamage(damageTake);
            return;
        }
        GetPassLifeSteal(damageTake);
        GetPassiveDesolator(damageTake);
    }

    // ---- reflected damage

    public void SetPassiveSpikeArmor(BaseCharacterController e)
    {
        if (e.typePlayer != TypeCharacter.Pet)
            Reflect(e, control.statPlayer.spikeArmor.GetFinalDamage(control.stat.physicalDamage.GetFinal()), isMagicArmorResist: true);
    }

    /// <summary>Reflects a hit by the lightning armour.</summary>
    public virtual void SetActiveSpikeArmor(BaseCharacterController e) { }

    protected void Reflect(BaseCharacterController e, float damage, bool isMagicArmorResist)
    {
        if (damage <= 0) return;
        reflection.canHurt = true;
        reflection.isSkill = true;
        reflection.damage = damage;
        reflection.characterController = control;
        reflection.isMagicArmorResist = isMagicArmorResist;
        e.takeDamage?.Execute(reflection);
    }
}

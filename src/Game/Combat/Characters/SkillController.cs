using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A hero's skills in a match: when they are ready, and what his passive ones do to each hit. The fighting classes differ in
/// how they use them.</summary>
public abstract class SkillController : Component
{
    public enum StatusAnimState { Start, Finish }

    /// <summary>Slots on the screen: three skills, and the call for the companion.</summary>
    public const int MAX_SKILL = 4;

    protected PlayerController control = null!;
    [Offered] protected StatusAnimState stateAnimSkill => control.isSkill ? StatusAnimState.Start : StatusAnimState.Finish;
    /// <summary>What the lightning armour gives back.</summary>
    protected SkillPassEquip sk_SkillActiveSpikeArmor;
    /// <summary>The lightning armour is on.</summary>
    public bool isSK_SkillActiveSpikeArmor;

    List<SkillDataInGame>? _listSkillActive, _listSkillPassive;
    readonly DamageAttack reflection = new();
    protected int numberSkillActives;

    /// <summary>The controller of a hero's fighting class, on his object.</summary>
    public static SkillController GetInstance(PlayerController control) => control.Object.Add(control.Kind.MakeSkills());

    public virtual void Init(PlayerController control) => this.control = control;

    // ---- what he has learned

    /// <summary>In the order of their slots.</summary>
    public List<SkillDataInGame> ListSkillActive => _listSkillActive ??= [];
    public List<SkillDataInGame> ListSkillPassive => _listSkillPassive ??= [];

    /// <param name="listSkills">Pairs: a hundred times the place in the skill tree, and the level.</param>
    public void SetSkill(List<int> listSkills)
    {
        const int step = 100, beyond = 2000;
        var tables = ObjectDataManager.Instance;
        int nodes = tables.GetSkillsConnection(control.id).listSkills.Count;
        for (int i = 0; i + 1 < listSkills.Count; i += 2)
        {
            int code = listSkills[i], index = code / step;
            if (code is < 0 or >= beyond || index >= nodes || tables.GetSkill<Skill>(control.id, index) is not { DataLevel.Count: > 0 } skill) continue;
            int level = Math.Clamp(listSkills[i + 1], 0, skill.DataLevel.Count - 1);             // others' heroes come from far away
            var item = new SkillDataInGame(index, tables.GetSkillData(control.id, index).skillId, skill.TypeName, skill.DataLevel[level]);
            switch (skill.Type)
            {
                case SkillType.Passive: ListSkillPassive.Add(item); break;
                case SkillType.Active:
                    (item.Level, item.SkillBase, item.UsedTime) = (level, skill as SkillActive, -item.DataLevel.timeCoolDown);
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
        int at = ListSkillActive.Count - 1;                // minds ask all the time: it must cost no memory
        while (at >= 0 && ListSkillActive[at].SkillId != id) at--;
        return at;
    }

    // ---- using them

    public bool CanUseSkill(int index) => !control.isAttack && GetSkill(index) is { } skill && IsReady(skill);

    /// <summary>It would begin now, if he left off striking. Most skills need the ground; a companion comes everywhere.</summary>
    public bool IsPossible(int index) =>
        !control.isSkill
            && GetSkill(index) is { } item
            && IsReady(item)
            && (control.grounded || index == MAX_SKILL - 1 || item.SkillBase is { IsAttackInAir: true });

    protected bool IsReady(SkillDataInGame skill) => Stage.Clock.Now > skill.UsedTime + skill.DataLevel.timeCoolDown;

    /// <summary>Uses slot 0, 1 or 2, if it is possible now.</summary>
    public abstract void UseSkillIndex(int index);

    /// <summary>It has to recover now, and the screen shows it.</summary>
    protected void StartCoolDown(int slot, SkillDataInGame skill)
    {
        skill.UsedTime = Stage.Clock.Now;
        Battle.Instance.SetCoolDownSkill(control, slot, skill.DataLevel.timeCoolDown);
    }

    protected void CountUse(SkillDataInGame skill)
    {
        if (!control.isEnemy && !Battle.Instance.isTryingHero) Battle.Instance.AddUsedSkillTime(skill.SkillId.ToString(), 1);
    }

    /// <summary>Slot 3 calls the companion, who fights on his own.</summary>
    public void UseUltiSkill()
    {
        const int ultimate = MAX_SKILL - 1;
        if (Battle.Instance.IsTutorialPlaying || control.isAttack) return;
        if (GetSkill(ultimate) is not { } skill || !IsReady(skill)) return;
        StartCoolDown(ultimate, skill);
        CountUse(skill);
        Call();
        Battle.Instance.SpawnPet(control.isEnemy);
    }

    /// <summary>How the hero calls his companion: a gesture that stops nothing.</summary>
    protected virtual void Call() { }

    /// <summary>Every update of a skill that goes on for a while.</summary>
    public virtual void UpdateSkill() { }

    /// <summary>Its hero was stopped in the middle of it, or begins anew: nothing of it may stay.</summary>
    public virtual void BreakOff() { }
    /// <summary>Its hero ends it himself.</summary>
    internal virtual void LeaveOff() { }

    /// <summary>A clip on the track of attacks has come to its end during a skill.</summary>
    public virtual void EndAnimation(TrackEntry state) { }

    // ---- what it costs the others

    public float GetSkillDamage(SkillDataInGame item) => item.DataLevel.Attack;

    /// <summary>What passive magic adds to a skill, if luck wants it.</summary>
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
        if (!Battle.Instance.IsFightingMode && GetPassiveMagicDamage() is not 0 and var magic) damageTake.damageMagic = magic;
    }

    public void GetPassLifeSteal(DamageAttack damageTake)
    {
        const float least = 1;
        var stat = control.statPlayer;
        if (!stat.lifeSteal.Enable) return;
        if (Battle.Instance.IsFightingMode && (control.isEnemy ? Battle.Instance.GetPlayer() : Battle.Instance.GetEnemy()) is { isSkill: true }) return;
        if (stat.lifeSteal.GetFinalHealth(damageTake.damage) is > least and var heal) stat.AddHealth(heal, control.posShowLostHp);
    }

    public void GetPassiveDesolator(DamageAttack damageTake)
    {
        if (control.statPlayer.desolator is { Enable: true } desolator) damageTake.desolatorValue = desolator.GetFinalDamage(damageTake.damage);
    }

    /// <summary>Adds to a hit on its way out what the hero has learned.</summary>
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

    // ---- who hits him hurts himself

    public void SetPassiveSpikeArmor(BaseCharacterController e)
    {
        if (e.typePlayer != TypeCharacter.Pet) Reflect(e, control.statPlayer.spikeArmor.GetFinalDamage(control.stat.physicalDamage.GetFinal()), true);
    }

    /// <summary>The lightning armour gives back what it gets.</summary>
    public virtual void SetActiveSpikeArmor(BaseCharacterController e) { }

    protected void Reflect(BaseCharacterController e, float damage, bool isMagicArmorResist)
    {
        if (damage <= 0) return;
        (reflection.canHurt, reflection.isSkill, reflection.damage) = (true, true, damage);
        (reflection.characterController, reflection.isMagicArmorResist) = (control, isMagicArmorResist);
        e.takeDamage?.Execute(reflection);
    }
}

using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Hurts a hero once a second for a while, between the blows that he has to look out for. It never takes his last point of health.</summary>
public class GiveDamageOnTime : Component
{
    /// <summary>So many seconds it keeps away from a blow, if it needn't wait for that longer than this.</summary>
    const float Apart = 0.3f, Waits = 0.5f;

    protected DamageAttack damageAttack = new();
    protected Action? finish;
    protected bool isPlay;
    protected float time;
    protected SceneObject? eff;
    protected PlayerController? characterGetDamage;

    /// <summary>What he suffers from meanwhile, and what it leaves of his steps.</summary>
    protected virtual Ill Ill => Ill.Poison;
    protected virtual float Pace => 1;

    /// <summary>Begins to hurt. If it does already, it only goes on for longer: the first hit and its effect stay.</summary>
    /// <param name="effect">Template of what is seen on him; empty for nothing.</param>
    public void StartGiveDamage(DamageAttack damageAttack, float timePercent, string effect, Action? finish)
    {
        this.finish = finish;
        Get<PlayerController>()?.ills.Begin(Ill, this, timePercent, Pace);
        if (isPlay)
        {
            time = timePercent;
            return;
        }
        this.damageAttack.Become(damageAttack);
        (time, isPlay) = (timePercent, true);
        Run(Hurt(effect));
    }

    IEnumerator Hurt(string effect)
    {
        float tick = damageAttack.damage;
        characterGetDamage = Get<PlayerController>();
        if (effect != "" && characterGetDamage?.transformPosAnim is { } place)
        {
            eff = SmartPool.Instance.Spawn(effect, place.WorldPosition);
            eff.Parent = place;
            eff.Position = Vector2.UnitY;
        }
        for (float late = 0; time > 0;)
        {
            yield return Wait.Seconds(1 - late);
            time--;
            for (late = 0; late < Waits && IsBesideBlow(characterGetDamage); late += Time.Delta) yield return null;
            if (characterGetDamage is not { isDead: false } hero) continue;
            damageAttack.damage = Math.Clamp(tick, 0, MathF.Max(0, hero.stat.health.Hp - 1));
            if (damageAttack.damage > 0) hero.takeDamage!.Execute(damageAttack);
        }
        TakeEffectBack();
        isPlay = false;
        finish?.Invoke();
    }

    static bool IsBesideBlow(PlayerController? hero)
    {
        if (hero?.hurtAt > Time.Now - Apart) return true;
        foreach (var enemy in Battle.Instance.listEnemies)
            if (enemy.StrikesWithin(Apart)) return true;
        return false;
    }

    /// <summary>Ends at once, and tells nobody.</summary>
    public void EndGiveDamage()
    {
        if (isPlay) characterGetDamage?.ills.End(Ill, this);
        (isPlay, time) = (false, 0);
        Stop(nameof(Hurt));
        TakeEffectBack();
    }

    void TakeEffectBack()
    {
        if (eff) SmartPool.Instance.Despawn(eff);
        eff = null;
    }

    protected override void OnUpdate()
    {
        if (isPlay && characterGetDamage is { isDead: true }) EndGiveDamage();
    }

    protected override void OnDisable() => EndGiveDamage();
}

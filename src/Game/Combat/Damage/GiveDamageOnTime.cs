using System.Collections;
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Damage over time: hurts a hero once per second, but never kills. A tick waits a moment if an enemy's attack would land at the same time.</summary>
public class GiveDamageOnTime : Component
{
    /// <summary>Seconds between a tick and an enemy's attack, and the longest delay of a tick for it.</summary>
    const float MinGapToHit = 0.3f, MaxDelay = 0.5f;

    protected DamageAttack damageAttack = new();
    protected Action? finish;
    protected bool isPlay;
    protected float time;
    protected SceneObject? eff;
    protected PlayerController? characterGetDamage;

    /// <summary>Status effect meanwhile, and its factor on the walking speed.</summary>
    protected virtual StatusEffect StatusEffect => StatusEffect.Poison;
    protected virtual float SpeedFactor => 1;

    /// <summary>Starts the damage. If it is already running, only its remaining time is set; damage and visual effect stay the same.</summary>
    /// <param name="effect">Template of the visual effect on the hero; empty for none.</param>
    public void StartGiveDamage(DamageAttack damageAttack, float timePercent, string effect, Action? finish)
    {
        this.finish = finish;
        Get<PlayerController>()?.statusEffects.Begin(StatusEffect, this, timePercent, SpeedFactor);
        if (isPlay)
        {
            time = timePercent;
            return;
        }
        this.damageAttack.CopyFrom(damageAttack);
        time = timePercent;
        isPlay = true;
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
            for (late = 0; late < MaxDelay && IsNearOtherHit(characterGetDamage); late += Time.Delta)
                yield return null;
            if (characterGetDamage is not { isDead: false } hero) continue;
            damageAttack.damage = Math.Clamp(tick, 0, MathF.Max(0, hero.stat.health.Hp - 1));
            if (damageAttack.damage > 0) hero.takeDamage!.Execute(damageAttack);
        }
        RemoveEffect();
        isPlay = false;
        finish?.Invoke();
    }

    static bool IsNearOtherHit(PlayerController? hero)
    {
        if (hero?.lastHurt > Time.Now - MinGapToHit) return true;
        foreach (var enemy in Battle.Instance.listEnemies)
            if (enemy.StrikesWithin(MinGapToHit)) return true;
        return false;
    }

    /// <summary>Stops at once, without calling the callback for the end.</summary>
    public void EndGiveDamage()
    {
        if (isPlay) characterGetDamage?.statusEffects.End(StatusEffect, this);
        isPlay = false;
        time = 0;
        Stop(nameof(Hurt));
        RemoveEffect();
    }

    void RemoveEffect()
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

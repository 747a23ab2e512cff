using System.Collections;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Ai;

/// <summary>A breath of fire in several gusts. It ends if its caster is interrupted. A hero who is hit goes on burning.</summary>
public sealed class SkillFireDragon : Component, ITouchListener
{
    const int Gusts = 3;
    const float GustSeconds = 0.24f, Pause = 0.1f, BurnSeconds = 3;

    public SkillObjectController skillController = null!;
    public FireDragonDamageController damageControl = null!;
    /// <summary>Damage of each gust, and of each second of burning, as shares of the caster's normal hit.</summary>
    public float gust = 0.35f, tick = 0.11f;
    /// <summary>Distance ahead of the caster.</summary>
    public float ahead = 1.66f;

    EnemyController? Caster => skillController.characterController as EnemyController;

    /// <summary>Starts the breath.</summary>
    public void Init()
    {
        if (Caster is not { } caster || Battle.Instance.GetPlayer() is not { } hero) return;
        damageControl.DamageMagic = HazardDamage.OfHit(caster, hero, gust).damage;
        damageControl.characterController = caster;
        Follow(caster);
        Run(Blow());
    }

    protected override void OnEnable() => damageControl.Object.Hide();

    IEnumerator Blow()
    {
        for (int i = 0; i < Gusts; i++)
        {
            damageControl.Object.Show();
            yield return Wait.Seconds(GustSeconds);
            damageControl.Object.Hide();
            yield return Wait.Seconds(Pause);
        }
        SmartPool.Instance.Despawn(Object);
    }

    protected override void OnUpdate()
    {
        if (Caster is { isDead: false, isFall: false, isAttack: true } caster) Follow(caster);
        else SmartPool.Instance.Despawn(Object);
    }

    void Follow(EnemyController caster) => Object.WorldPosition = new(caster.positionX + (caster.flipChar ? -ahead : ahead), caster.positionY);

    public void OnTouch(in Touch touch)
    {
        if (touch.Tag == "Player" && touch.Phase == TouchPhase.Enter && Caster is { } caster && Battle.Instance.GetPlayer() is { CanHurt: true } hero)
            hero.Object.GetOrAdd<SkillDragonRed>().Burn(HazardDamage.OfHit(caster, hero, tick), BurnSeconds, "");
    }
}

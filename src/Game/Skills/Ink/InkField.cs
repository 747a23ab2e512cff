/*
 * Keeps track of who stands in an area and hurts them at intervals until its time is up. A
 * subclass calls Begin and SetDamage from its Init; touches then fill and empty the list of
 * characters, and OnUpdate counts down to the next hit and to the despawn. Subclasses shape the
 * effect through Affects, Enter, Leave and CanDoDamage.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An area created by Murex that stays for a while and affects all characters inside.</summary>
public abstract class InkField : Component, ITouchListener
{
    public ShooterDamageController shooterDamageController = null!;
    public PlayerController characterController = null!;
    /// <summary>
    /// Holds each character at most once. Enter is called on adding and Leave on removal.
    /// </summary>
    protected List<BaseCharacterController> enemies = [];
    /// <summary>Seconds from one hit to the next; 0 for an area that hits only by touch.</summary>
    protected float period;
    float pause, left;

    public abstract void Init(BaseCharacterController characterController);

    /// <summary>
    /// The caster must be a MageController, or a cast throws. The first hit comes after one full
    /// interval, not at once.
    /// </summary>
    protected MageController Begin(BaseCharacterController caster, float duration, float interval)
    {
        characterController = (PlayerController)caster;
        left = duration;
        period = interval;
        pause = interval;
        return (MageController)caster;
    }

    /// <summary>
    /// Call after Begin, which sets the characterController that is handed on here.
    /// </summary>
    protected void SetDamage(float damage)
    {
        shooterDamageController.typePlayer = TypeCharacter.Actor;
        shooterDamageController.characterController = characterController;
        shooterDamageController.SetDamage(damage, reduceDamage: 1, numberBullet: 1, isSkillDamage: true, isCanCrit: false, crit: 1, canFall: false);
    }

    protected override void OnEnable() => enemies.Clear();

    protected override void OnDisable()
    {
        // Characters still inside get no exit touch from this code, so whatever Enter did to them
        // is undone here.
        foreach (var character in enemies) Leave(character);
        enemies.Clear();
    }

    protected override void OnUpdate()
    {
        if ((left -= Time.Delta) <= 0)
        {
            SmartPool.Instance.Despawn(Object);
            return;
        }
        if (period <= 0 || (pause -= Time.Delta) > 0) return;
        // Adding the period keeps the rhythm: with a period of 0.5 and a pause of -0.02, the next
        // hit comes in 0.48 seconds.
        pause += period;
        GiveDamageOnTime();
    }

    protected virtual bool CanDoDamage => true;

    public void GiveDamageOnTime()
    {
        if (!CanDoDamage) return;
        for (int i = enemies.Count - 1; i >= 0; i--)
        {
            // A hit may shorten the list while it is being walked, so the index is checked again
            // on each step.
            if (i >= enemies.Count || enemies[i] is not { IsDestroyed: false, isDead: false, CanHurt: true } character)
                continue;
            character.TakeDamageCharacter(shooterDamageController.GetDamage()!);
            Effects.Show(((MageController)characterController).EffectForCostume("hit_small_murex"),
                character.Get<Shape>()?.Bounds.Centre ?? character.Object.WorldPosition);
        }
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Stay || CharacterLookup.Of(touch.Object) is not { } character || character == characterController)
            return;
        if (touch.Phase == TouchPhase.Exit)
        {
            // Remove fails for characters that Affects refused, so they get no Leave without an
            // Enter.
            if (enemies.Remove(character)) Leave(character);
        }
        else if (!enemies.Contains(character) && Affects(character))
        {
            enemies.Add(character);
            Enter(character);
        }
    }

    protected virtual bool Affects(BaseCharacterController character) => true;
    protected virtual void Enter(BaseCharacterController character) { }
    protected virtual void Leave(BaseCharacterController character) { }
}

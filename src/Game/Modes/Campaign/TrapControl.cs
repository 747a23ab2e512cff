using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A jar that falls into the match. When it is broken it drops a potion.</summary>
public sealed class TrapControl : Component, ITouchListener
{
    /// <summary>Height of the fall. Seconds in which it can't be hit. Duration and redness of its reaction to a hit. Seconds for which a struck jar spills, and
    /// seconds for which it fades out.</summary>
    const float Height = 7, GraceSeconds = 2, FlinchSeconds = 0.16f, HitTint = 0.65f, SpillSeconds = 0.3f, FadeSeconds = 0.5f;

    Prop look = null!;
    int countAttack;
    bool canAttack;

    /// <summary>Path of the drawings without their suffixes _whole, _struck, _cracked and _broken.</summary>
    public string Drawing = "";
    public string s_getHurt = "jar_hit";
    public int countDestroy = 3;
    public float timeDestroy = 10;
    public bool canHurt = true;
    public bool isDead { get; private set; }

    public static string PathOf(string name) => "Trap/" + name;

    public static void Register(Stage stage)
    {
        foreach (var name in (string[])["Tip Jar", "Honey Pot", "Snow Pot"])
            stage.Templates.Register(PathOf(name), () => Make(name));
        stage.Templates.Register(PathOf("Updraught"), TrapWind.Make);
        stage.Templates.Register(PathOf("Wax Pool"), DamageControllerTrapMap5.Make);
    }

    static SceneObject Make(string name)
    {
        var thing = new SceneObject(name) { Tag = "Trap", Layer = CollisionLayers.Characters };
        // as high as the lowest drawing: an archer's arrow flies at the height of the lid
        thing.Add<BoxShape>(s =>
        {
            s.Size = new(0.9f, 1.3f);
            s.Offset = new(0, 0.65f);
            s.IsTrigger = true;
        });
        thing.Add<Prop>(p => p.Order = DrawLayers.Traps);
        thing.Add<Shadow>(s => s.Width = 90);
        thing.Add<TrapControl>(t => t.Drawing = "props/" + name.ToLowerInvariant().Replace(' ', '-'));
        return thing;
    }

    protected override void OnCreate() => look = Get<Prop>()!;

    protected override void OnEnable()
    {
        countAttack = 0;
        canAttack = false;
        isDead = false;
        look.Alpha = 1;
        Show("whole");
        float ground = Object.Y;
        Object.Y = ground + Height;
        Tween.MoveY(Object, ground, 0.55f, Ease.InQuad);
        this.StartDelayMethod(0.55f, PlayLanding);
        this.StartDelayMethod(GraceSeconds, CanAttackTrap);
        RestartLifetime();
    }

    /// <summary>Restarts the timer that removes the jar. Each hit calls it.</summary>
    void RestartLifetime()
    {
        look.Alpha = 1;
        this.StartDelayMethod(timeDestroy - ExpiryEffect.WarningSeconds, () => Run(ExpiryEffect.Announce(look)));
        this.StartDelayMethod(timeDestroy, DestroyObject);
    }

    void PlayLanding()
    {
        Effects.Show("landing", Object.WorldPosition);
        Stage.Service<Sound>().PlayOnce("land_heavy", Object.WorldPosition);
        Tween.Punch(Object, 0.12f, 0.25f);
    }

    void Show(string state)
    {
        var drawing = $"{Drawing}_{state}";
        look.Drawing = Stage.Service<Art>().Has(drawing) ? drawing : Drawing + "_struck";
    }

    public void CanAttackTrap() => canAttack = true;

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && !isDead && canAttack && canHurt && touch.Tag == PlayerController.TagPlayerAttack)
            TakeDamge(touch.Other);
    }

    public void TakeDamge(Shape other)
    {
        countAttack++;
        StopSequences();
        RestartLifetime();
        look.FillAmount = HitTint;
        Tween.Value(Object, HitTint, 0, FlinchSeconds, left => look.FillAmount = left);
        Effects.Show("hit_small", other.Bounds.Centre);
        var sound = Stage.Service<Sound>();
        sound.PlayOnce(s_getHurt, Object.WorldPosition);
        Show(countAttack > countDestroy ? "broken" : countAttack == countDestroy ? "cracked" : "struck");
        if (look.Drawing.EndsWith("_struck", StringComparison.Ordinal)) this.StartDelayMethod(SpillSeconds, () => Show("whole"));
        if (countAttack > countDestroy)
        {
            sound.PlayOnce("jar_break", Object.WorldPosition);
            const float leap = 400;                        // so that it doesn't break before the hero has finished his attack
            if (ManagerModeBase.Instance?.ThrowCup(Object.WorldPosition + new System.Numerics.Vector2(0, 0.8f), leap) is null)
                Log.Info("The trap was empty");
            Die();
        }
        if (other.Object.Get<DamageController>()?.characterController is PlayerController hero)
            Battle.Instance.DropGoldAccessory(hero, Object.WorldPosition);
    }

    /// <summary>Removes the jar when its time is over.</summary>
    public void DestroyObject()
    {
        if (isDead) return;
        ExpiryEffect.Puff(Object.WorldPosition + new System.Numerics.Vector2(0, 0.5f), 1.8f);
        Die();
    }

    void Die()
    {
        isDead = true;
        StopSequences();
        Tween.Fade(look, 0, FadeSeconds);
        this.StartDelayMethod(FadeSeconds, () => SmartPool.Instance.Despawn(Object));
    }
}

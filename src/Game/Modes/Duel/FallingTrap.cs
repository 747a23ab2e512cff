/*
 * Drops a fruit or an icicle on the heroes of a duel, as one timed sequence. Register stores a
 * recipe for each kind under its template name, and Make builds the object and lets the recipe
 * adjust it last. Enabling the object starts Fall, which warns with a shadow and a closing ring,
 * drops the body, tests both heroes once at the landing, fades out and hands the object back to
 * the pool. Since the object can be used again, Fall resets what an earlier run changed.
 */
using System.Collections;
using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>A large object that falls on the heroes of a duel. Its shadow appears early enough to walk away.</summary>
public sealed class FallingTrap : Component
{
    public const string Fruit = "Trap/Apple", Ice = "Trap/Icicle";
    /// <summary>
    /// One run lasts 1.1 + 0.32 + 0.5 + 0.4 = 2.32 seconds. FallHeight is in world units, the
    /// ring's size in pixels.
    /// </summary>
    const float Warning = 1.1f, FallSeconds = 0.32f, LieSeconds = 0.5f, FadeSeconds = 0.4f, FallHeight = 9, RingWidth = 200, RingHeight = 44;

    /// <summary>Half of the width that it hits, and the height above the ground up to which it hits a hero.</summary>
    public float Reach = 0.75f, HitHeight = 2;
    /// <summary>Width of its shadow just before it lands, in pixels.</summary>
    public float ShadowWidth = 150;
    /// <summary>Damage as a share of the hero's maximum health.</summary>
    public float DamageShare = 0.05f;
    /// <summary>Further effect on a hero who is hit.</summary>
    public Action<PlayerController> OnHit = _ => { };
    public string Sound = "", LandingEffect = "";
    public SceneObject FallingObject = null!;
    public Shadow LandingShadow = null!;
    /// <summary>Ring on the ground that closes around the place where it will land.</summary>
    public Prop Ring = null!;

    public static void Register(Stage stage)
    {
        // The apple keeps the default Reach and DamageShare; the icicle lowers both.
        stage.Templates.Register(Fruit, () => Make("apple", 160, Apple, 0.9f, t =>
        {
            t.Sound = "land_heavy";
            t.LandingEffect = "splash_vermilion";
            t.OnHit = hero => hero.Stun(0.7f);
        }));
        stage.Templates.Register(Ice, () => Make("icicle", 104, Icicle, 1.5f, t =>
        {
            t.Sound = "ice_break";
            t.LandingEffect = "icebreak";
            t.DamageShare = 0.03f;
            t.Reach = 0.55f;
            t.OnHit = hero => hero.ChangeSpeedInDuration(0.5f, 2);
        }));
    }

    /// <summary>
    /// The root stays on the ground with shadow and ring, and only the child "thing" falls. The
    /// setUp action runs after the common fields are set, so its values win.
    /// </summary>
    static SceneObject Make(string name, float shadow, Func<Sprite> look, float size, Action<FallingTrap> setUp)
    {
        var thing = new SceneObject(name) { Tag = "Trap" };
        var mark = thing.Add<Shadow>();
        var body = new SceneObject("thing", thing);
        var sprite = look();
        // Raised by half its scaled height, so that the body's origin is the lower edge of the
        // drawing and height 0 means lying on the ground.
        new SceneObject("look", body) { Position = new(0, size * sprite.Size.Y / 2 / Camera.PixelsPerUnit), Scale = new(size) }.Add<Prop>(p =>
        {
            p.Sprite = sprite;
            p.IsCentred = true;
        });
        var ring = new SceneObject("ring", thing) { Position = new(0, -0.06f) }.Add<Prop>(p =>
        {
            p.Sprite = RingOf(Pigment.Vermilion);
            p.IsCentred = true;
        });
        thing.Add<FallingTrap>(t =>
        {
            t.FallingObject = body;
            t.LandingShadow = mark;
            t.ShadowWidth = shadow;
            t.Ring = ring;
            setUp(t);
        });
        return thing;
    }

    protected override void OnEnable()
    {
        FallingObject.Hide();
        Run(Fall());
    }

    IEnumerator Fall()
    {
        var sound = Stage.Service<Sound>();
        sound.PlayOnce("wind_gust", Object.WorldPosition);
        AnimateShadow(0, ShadowWidth, Warning);
        // Scale at which the ring is as wide as the full shadow: 160 / 200 = 0.8 for the apple.
        // The ring thus shrinks from 1.92 to 0.8 and closes at the moment of landing.
        float close = ShadowWidth / RingWidth;
        Ring.Alpha = 0.25f;
        Ring.Object.Scale = new(2.4f * close);
        Tween.Scale(Ring.Object, close, Warning + FallSeconds, Ease.OutQuad);
        Tween.Fade(Ring, 1, Warning);
        yield return Wait.Seconds(Warning);
        // The body is still hidden here, so the search has to include hidden objects.
        var look = FallingObject.GetInDescendants<Prop>(hidden: true)!;
        // The fade at the end of an earlier run left this at 0.
        look.Alpha = 1;
        FallingObject.Scale = Vector2.One;
        FallingObject.Position = new(0, FallHeight);
        FallingObject.Show();
        Tween.MoveY(FallingObject, 0, FallSeconds, Ease.InQuad);
        yield return Wait.Seconds(FallSeconds);
        Ring.Alpha = 0;
        sound.PlayOnce(Sound, Object.WorldPosition);
        Effects.Show(LandingEffect, Object.WorldPosition);
        Battle.Instance.AttackShake();
        Tween.Punch(FallingObject, 0.2f, 0.2f);
        // The only test for hits: a hero who walks into the object while it lies there is
        // unharmed.
        Hit(Battle.Instance.GetPlayer());
        Hit(Battle.Instance.GetEnemy());
        yield return Wait.Seconds(LieSeconds);
        Tween.Fade(look, 0, FadeSeconds);
        AnimateShadow(ShadowWidth, 0, FadeSeconds);
        yield return Wait.Seconds(FadeSeconds);
        SmartPool.Instance.Despawn(Object);
    }

    void AnimateShadow(float from, float to, float seconds) => Tween.Value(Object, from, to, seconds, width => LandingShadow.Width = width);

    void Hit(PlayerController? hero)
    {
        // A missing hero fails the pattern too. The limits count as hits: at a Reach of 0.75 a
        // hero 0.75 away is struck, one at 0.76 is not.
        if (hero is not { CanHurt: true } || MathF.Abs(hero.positionX - Object.WorldPosition.X) > Reach || hero.positionY > Object.WorldPosition.Y + HitHeight)
            return;
        Stage.Service<Sound>().PlayOnce("trap_hit", hero.Object.WorldPosition);
        // With 1000 maximum health the apple's hit is 50 and the icicle's 30.
        hero.takeDamage!.Execute(DamageAttack.MagicHit(owner: null, DamageShare * hero.stat.health.GetFinal()));
        // Checked after the damage, so a hero killed by it gets no further effect.
        if (!hero.isDead) OnHit(hero);
    }

    // ---- drawings

    /// <summary>Returns the ring that marks where something will land.</summary>
    internal static Sprite RingOf(Colour colour) => Stage.Current.Service<Art>().Paint("duel/ring " + colour, new(RingWidth, RingHeight), canvas =>
    {
        const int points = 18;
        // Points lie 20 degrees apart. The two extra ones repeat the first two, so the stroke
        // overlaps its start and leaves no gap. Invariant format keeps a decimal comma from mixing
        // with the comma between x and y.
        var way = Enumerable.Range(0, points + 2).Select(i => MathF.SinCos(i * MathF.Tau / points))
            .Select(at => FormattableString.Invariant($"{(1 + at.Cos) * RingWidth / 2:0.0},{(1 + at.Sin) * RingHeight / 2:0.0}"));
        new Cutout("ring", weight: 4).Branch(colour, string.Join(' ', way), 8, Taper.Blunt).Draw(canvas);
    }, margin: 8);

    static Sprite Apple() => Stage.Current.Service<Art>().Paint("duel/apple", new(150, 168), canvas => new Cutout("apple", weight: 6) { Hair = 2.6f }
        .Branch(Pigment.Umber, "76,52 72,30 82,10", 9)
        .Fill(Pigment.Vermilion, "75,52 98,40 128,50 144,84 134,128 104,158 75,152! 46,158 16,128 6,84 22,50 52,40", shade: 15, inner: 0, 4)
        .FillOnly(Pigment.Vermilion.Lighten(), "28,72 44,58 52,66 38,82 32,100")
        .Fill(Pigment.Malachite, "78,34 100,10 134,14 118,36 92,42", shade: 5, inner: 0.7f)
        .Line(Pigment.Umber, "62,58 75,64 90,57", 6).Draw(canvas), margin: 8);
    static Sprite Icicle() => Stage.Current.Service<Art>().Get("props/icicle");
}

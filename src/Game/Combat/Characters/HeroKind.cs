using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Definition of a hero: everything that differs between heroes. Each one has a file in <c>Heroes</c>.</summary>
public abstract class HeroKind
{
    static List<HeroKind> Registered => Stage.Current.Service<List<HeroKind>>();

    /// <summary>All heroes, ordered by id.</summary>
    public static IReadOnlyList<HeroKind> All => Registered;
    public static HeroKind Of(int id) => Registered[id];

    internal static void Add(HeroKind kind) => Registered.Add(kind);

    // ---- identity

    public abstract string Name { get; }
    /// <summary>In world units.</summary>
    public abstract float Height { get; }
    public abstract float Width { get; }

    // ---- combat

    public virtual TypeAttack Weapon => TypeAttack.Slash;
    /// <summary>Attack range in world units, used by the AI.</summary>
    public abstract float Reach { get; }
    /// <summary>Cooldown of the dash in seconds.</summary>
    public abstract float DashCooldown { get; }
    /// <summary>Velocity from the start of an attack out of a jump, when facing right.</summary>
    public virtual Vector2 Plunge => default;
    /// <summary>Factor on the damage of such an attack, which hits several times on the way down.</summary>
    public virtual float PlungeShare => 0.6f;
    /// <summary>Factors on the hero's damage in duels while a player controls the hero: a row for each opponent by id, with a value for each level in
    /// <see cref="DuelRules.WeightLevels"/>. They balance the heroes against each other; measured with tests/Stand.</summary>
    public abstract float[][] WeightsInDuels { get; }
    /// <summary>Factors on the hero's damage in duels while the AI controls the hero, because it fights differently from a player.</summary>
    public abstract float[][] WeightsAsRival { get; }
    /// <summary>Seconds that Auto rests between its combos while the hero is healthy. Longer pauses cost stars.</summary>
    public abstract float AutoPauseSeconds { get; }
    /// <summary>Whether the hero can become invulnerable for a moment at low health.</summary>
    public virtual bool HasLastStand => false;
    /// <summary>Whether the hero can be hit during looping skills and leave them by a dash. Doesn't apply to duels, where heroes are invulnerable during all
    /// skills.</summary>
    public virtual bool IsVulnerableInLoops => false;
    /// <summary>Whether the feather charm can speed up the hero's attacks.</summary>
    public virtual bool UsesFeatherCharm => false;
    /// <summary>Templates of the objects that the skills create, in the order of their numbers in the tables.</summary>
    public virtual string[] SkillObjects => [];

    // ---- sounds

    /// <summary>Sounds of a swing of the weapon: normal attacks, and the last one of a combo. Empty if projectiles bring their own sounds.</summary>
    public virtual string Swing => "";
    public virtual string HeavySwing => "";
    /// <summary>Sounds of the weapon hitting a target.</summary>
    public virtual string[] Hits => [];

    // ---- parts

    public virtual PlayerController MakeController() => new();
    public virtual PlayerSpineView MakeView() => new SlashSpineView();
    public virtual PlayerSoundController MakeSounds() => new SlashSoundController();
    public abstract SkillController MakeSkills();
    public virtual PlayerSpineController MakeSpine(PlayerController hero) => new SlashSpineController(hero, hero.Get<PlayerSpineView>());
    /// <summary>Creates the AI that plays the hero in the player's place.</summary>
    public abstract AutoPlayerController MakeAutoPlayer(PlayerController hero);

    public virtual NormalMove MakeMove(InputHandler input, PlayerController hero) => new DefaultNormalMove(input, hero);
    public virtual SkillMove MakeSkillMove(InputHandler input, PlayerController hero) => new SlashSkillMove(input, hero);
    public virtual Attack MakeAttack(InputHandler input, PlayerController hero) => new DefaultAttack(input, hero);
    public virtual JumpAttack MakeJumpAttack(InputHandler input, PlayerController hero) => new DefaultJumpAttack(input, hero);

    /// <summary>Adds parts that only this hero has, such as projectiles and points on the weapon. Called before the controller is added to the
    /// object.</summary>
    public virtual void Equip(PlayerController hero, SceneObject thing) { }
}

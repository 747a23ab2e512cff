using System.Numerics;
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Who a hero is, and all that he does in his own way. Each has a file of his own in <c>Heroes</c>; whatever differs between
/// heroes is asked here.</summary>
public abstract class HeroKind
{
    static List<HeroKind> Known => Stage.Current.Service<List<HeroKind>>();

    /// <summary>In the order of their ids.</summary>
    public static IReadOnlyList<HeroKind> All => Known;
    public static HeroKind Of(int id) => Known[id];

    internal static void Add(HeroKind kind) => Known.Add(kind);

    // ---- who he is

    public abstract string Name { get; }
    /// <summary>In units.</summary>
    public abstract float Height { get; }
    public abstract float Width { get; }

    // ---- how he fights

    public virtual TypeAttack Weapon => TypeAttack.Slash;
    /// <summary>How far he reaches, for who plays in the player's place.</summary>
    public abstract float Reach { get; }
    /// <summary>Seconds between two dashes.</summary>
    public abstract float DashPause { get; }
    /// <summary>How he flies from the moment he strikes out of a leap, and the share that is left of those blows: there are several on the way down.</summary>
    public virtual Vector2 Plunge => default;
    public virtual float PlungeShare => 0.6f;
    /// <summary>How much his hits weigh in a player's hands against each hero, in the order of their ids, at each level of <c>DuelRules.Ages</c>: so in a duel
    /// everybody can beat everybody. Measured with tests/Stand.</summary>
    public abstract float[][] WeightsInDuels { get; }
    /// <summary>The same for whoever stands on the other side, and plays by himself: he fights otherwise than a hand does.</summary>
    public abstract float[][] WeightsAsRival { get; }
    /// <summary>Seconds that Auto rests between his chains of blows as long as he is well: so it falls in a third of the new stages, whoever it
    /// plays. Measured.</summary>
    public abstract float AutoRests { get; }
    /// <summary>With little left of him he may get a moment in which nothing hurts.</summary>
    public virtual bool HasLastStand => false;
    /// <summary>As long as a skill of his goes on he can be struck, and a dash leads him out of it. In duels nothing hurts whoever uses a skill.</summary>
    public virtual bool IsOpenInLoops => false;
    /// <summary>A feather may speed up his hands.</summary>
    public virtual bool FeelsFeathers => false;
    /// <summary>Templates of what his skills put into the world, in the order in which the tables number them.</summary>
    public virtual string[] SkillObjects => [];

    // ---- how he sounds

    /// <summary>His weapon in the air: ordinary blows, and the last one of a chain. Shots are heard by themselves.</summary>
    public virtual string Swing => "";
    public virtual string HeavySwing => "";
    /// <summary>His weapon on others.</summary>
    public virtual string[] Hits => [];

    // ---- his parts

    public virtual PlayerController MakeController() => new();
    public virtual PlayerSpineView MakeView() => new SlashSpineView();
    public virtual PlayerSoundController MakeSounds() => new SlashSoundController();
    public abstract SkillController MakeSkills();
    public virtual PlayerSpineController MakeSpine(PlayerController hero) => new SlashSpineController(hero, hero.Get<PlayerSpineView>());
    /// <summary>Who plays him in the player's place.</summary>
    public abstract AutoPlayerController MakeAutoPlayer(PlayerController hero);

    public virtual NormalMove MakeMove(InputHandler input, PlayerController hero) => new DefaultNormalMove(input, hero);
    public virtual SkillMove MakeSkillMove(InputHandler input, PlayerController hero) => new SlashSkillMove(input, hero);
    public virtual Attack MakeAttack(InputHandler input, PlayerController hero) => new DefaultAttack(input, hero);
    public virtual JumpAttack MakeJumpAttack(InputHandler input, PlayerController hero) => new DefaultJumpAttack(input, hero);

    /// <summary>Adds what only he carries, before he wakes: marks on his weapon, his shots.</summary>
    public virtual void Equip(PlayerController hero, SceneObject thing) { }
}

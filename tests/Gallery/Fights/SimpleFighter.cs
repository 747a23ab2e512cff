using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Gallery;

/// <summary>How good somebody is with the keys.</summary>
/// <param name="Sees">So many dangers he gets out of,</param>
/// <param name="Of">of so many.</param>
/// <param name="Rests">Seconds between two chains of blows, each a second long.</param>
/// <param name="Thinks">Seconds that he thinks of one skill, before he thinks of the next.</param>
/// <param name="Crowd">So many must be near him before he uses any.</param>
public sealed record Practice(int Sees, int Of, float Rests, float Thinks, int Crowd = 2)
{
    public static readonly Practice Some = new(2, 3, 0.6f, 0.3f), None = new(1, 4, 0.9f, 1.2f);
}

/// <summary>Walks up to whoever is nearest and strikes, with short rests. Of the blows that are meant for him he sees two in three, as late as people do, and
/// gets out of their way: by a dash in the last moment, or on foot while he can't dash again. In a crowd he uses his skills, one after the other. If left is
/// right he finds out. When nobody is there he looks around, then goes on to the right.</summary>
/// <remarks>A new player does the same with less <see cref="Practice"/>.</remarks>
public sealed class SimpleFighter(Stage stage, Practice? practice = null)
{
    const float Arm = 1.7f, Crowd = 3, Strikes = 1, Looks = 1.2f, Notices = 0.6f;
    /// <summary>How near somebody must be whose blow is meant for him, and whose blow still reaches him; how far ahead he looks for those who come running.</summary>
    const float Meant = 3.2f, Reached = 2.9f, Ahead = 5, Bodies = 1.9f, Neck = 1.7f, Rush = 6;
    /// <summary>The last track of a head.</summary>
    const int Heads = 11;
    /// <summary>Seconds from a sign to his answer, and from his dash to the blow.</summary>
    const float Reacts = 0.25f, LastMoment = 0.14f, Soon = 1.2f;

    static readonly Key[] skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    readonly Practice practice = practice ?? Practice.Some;
    readonly Input input = stage.Service<Input>();
    readonly Dictionary<BaseCharacterController, (double Since, bool IsSeen)> strikes = [];
    readonly Dictionary<Component, float> places = [];
    readonly Dictionary<Component, bool> seen = [];
    readonly List<ArrowController> arrows = [];
    PlayerController hero = null!;
    int blows;
    float busy, alone, dizzy;

    bool IsSeen() => blows++ % practice.Of < practice.Sees;
    float Away(Component what) => MathF.Abs(what.Object.WorldPosition.X - hero.positionX);

    public void Play()
    {
        hero = Battle.Instance.GetPlayer()!;
        float reach = hero is ShooterController or MageController ? 5 : Arm;
        BaseCharacterController? near = null, threat = null;
        int crowd = 0;
        float soon = float.MaxValue;                       // until the first of all blows that he sees coming
        foreach (var enemy in Battle.Instance.listEnemies)
        {
            if (enemy.isDead) continue;
            if (UntilItComes(enemy) is { } comes) soon = MathF.Min(soon, comes);
            else if (UntilItStrikes(enemy) is { } strikes)
            {
                if (!threat || strikes < soon) threat = enemy;
                soon = MathF.Min(soon, strikes);
            }
            if (!enemy.CanHurt) continue;
            if (near == null || Away(enemy) < Away(near)) near = enemy;
            if (Away(enemy) < MathF.Max(Crowd, reach)) crowd++;
        }
        foreach (var arrow in Arrows())
            if (UntilItComes(arrow) is { } comes) soon = MathF.Min(soon, comes);
        bool dashes = hero.inputHandler.CanDash && soon <= LastMoment, flees = dashes || threat && !hero.inputHandler.CanDash;

        alone = near == null ? alone + Time.Delta : 0;
        bool isNear = near != null && Away(near) < reach;
        float way = flees && threat ? WayFrom(threat!) : near != null ? near.positionX - hero.positionX : alone > Looks ? 1 : 0;
        dizzy = hero.buffController.IsConfused ? dizzy + Time.Delta : 0;
        var (right, left) = dizzy > Notices ? (Key.A, Key.D) : (Key.D, Key.A);
        input.Press(right, way > 0 && (flees || !isNear || hero.flipChar));
        input.Press(left, way < 0 && (flees || !isNear || !hero.flipChar));
        busy = isNear ? (busy + Time.Delta) % (Strikes + practice.Rests) : 0;
        input.Press(Key.J, isNear && !flees && busy < Strikes);
        input.Press(Key.L, dashes);
        int turn = (int)(stage.Clock.Now / practice.Thinks) % skills.Length;
        for (int i = 0; i < skills.Length; i++) input.Press(skills[i], crowd >= practice.Crowd && i == turn);
    }

    /// <summary>All that fly: each lies in the pool of its kind. To search the whole stage for them in every frame would cost as much as the fight.</summary>
    List<ArrowController> Arrows()
    {
        arrows.Clear();
        foreach (var pool in stage.Roots)
            for (int i = 0; i < pool.Children.Count; i++)
                if (pool.Children[i] is { IsShownInScene: true, Layer: Layers.Attacks } thing && thing.Get<ArrowController>() is { } arrow) arrows.Add(arrow);
        return arrows;
    }

    /// <summary>Away from somebody, or past him if there is no room.</summary>
    float WayFrom(BaseCharacterController threat)
    {
        float way = hero.positionX < threat.positionX ? -1 : 1, there = hero.positionX + 2 * way;
        return there > Battle.Instance.posRightGate || there < Battle.Instance.posLeftGate ? -way : way;
    }

    /// <summary>Seconds until a blow lands that he has seen; nothing if there is none.</summary>
    float? UntilItStrikes(BaseCharacterController enemy)
    {
        if (!enemy.isAttack) strikes.Remove(enemy);
        if (!enemy.isAttack || Strike(enemy) is not { } clip) return null;
        float farther = enemy is Boss4Controller ? Neck : 0;
        if (!strikes.TryGetValue(enemy, out var strike))
        {
            if (Away(enemy) > Meant + farther) return null;
            strikes[enemy] = strike = (stage.Clock.Now, IsSeen());
        }
        if (!strike.IsSeen || stage.Clock.Now < strike.Since + Reacts || Away(enemy) > Reached + farther) return null;
        foreach (var blow in clip.Clip.Blows)
            if (blow.To > clip.Time)
                return (blow.From - clip.Time) / Pace(enemy) is var left && left < Soon ? left : null;
        return null;
    }

    /// <summary>What it does before it comes running or dropping: that will hurt from its first moment.</summary>
    static TrackEntry? Warning(BaseCharacterController enemy) =>
        enemy is EnemyController { isAttack: true, Brain.attackAnimE: { } attack } && attack.indexStep + 1 < attack.stepAttack.Length
            && attack.stepAttack[attack.indexStep + 1].typeStep is TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround
            ? enemy.skeletonAnimation.Playing(1)
            : null;

    /// <summary>What it strikes with: one that has many heads, with any of them.</summary>
    static TrackEntry? Strike(BaseCharacterController enemy)
    {
        for (int track = 1; track <= (enemy is Boss4Controller ? Heads : 1); track++)
            if (enemy.skeletonAnimation.Playing(track) is { Clip.Blows.Count: > 0 } clip) return clip;
        return null;
    }

    static float Pace(BaseCharacterController enemy) => MathF.Max(0.1f, enemy.skeletonAnimation.Rate);

    /// <summary>The same for whoever runs or drops at him, or is about to, and for what flies.</summary>
    float? UntilItComes(Component what)
    {
        const float fast = 3, least = 0.5f;
        float x = what.Object.WorldPosition.X, speed = (x - places.GetValueOrDefault(what, x)) * MathF.Sign(hero.positionX - x) / MathF.Max(Time.Delta, 0.001f), left = 0;
        places[what] = x;
        bool hurts = speed > fast;
        if (what is EnemyController enemy)
        {
            hurts = enemy.Object.Get<ManagerBoss1>() is { colliderHourseDamage.IsShown: true }
                || enemy.skeletonAnimation.Playing(1) is { IsOver: false, Clip: { Loop: true, Blows.Count: > 0 } };
            if (!hurts && Warning(enemy) is { } warning) (hurts, speed, left) = (true, Rush, (warning.Clip.Length - warning.Time) / Pace(enemy));
        }
        if (!hurts || Away(what) > Ahead)
        {
            seen.Remove(what);                             // the next time it comes he may see it
            return null;
        }
        if (speed < least) return null;
        if (!seen.TryGetValue(what, out bool isSeen)) seen[what] = isSeen = IsSeen();
        return isSeen ? left + MathF.Max(0, Away(what) - Bodies) / speed : null;
    }
}

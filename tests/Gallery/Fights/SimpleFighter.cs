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
public sealed record Practice(int Sees, int Of, float Rests, float Thinks)
{
    public static readonly Practice Some = new(2, 3, 0.6f, 0.3f), None = new(1, 4, 0.9f, 1.2f);
}

/// <summary>Walks up to whoever is nearest and strikes, with short rests. He dashes out of two blows in three, and through two in three of those who
/// come galloping or flying; in a crowd he uses his skills, one after the other. If left is right he finds out. When nobody is there
/// he looks around, then goes on to the right.</summary>
/// <remarks>A new player does the same with less <see cref="Practice"/>.</remarks>
public sealed class SimpleFighter(Stage stage, Practice? practice = null)
{
    const float Arm = 1.7f, Danger = 2.7f, Crowd = 3, Strikes = 1, Patience = 0.9f, Looks = 1.2f, Fast = 4.5f, Soon = 0.12f, Far = 4, Notices = 0.6f;

    static readonly Key[] skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    readonly Practice practice = practice ?? Practice.Some;
    readonly Input input = stage.Service<Input>();
    readonly HashSet<BaseCharacterController> striking = [];
    readonly Dictionary<Component, float> places = [];
    readonly Dictionary<Component, bool> seen = [];
    BaseCharacterController? threat;
    int blows;
    float busy, wary, alone, dizzy;

    bool IsSeen() => blows++ % practice.Of < practice.Sees;

    public void Play()
    {
        var hero = Battle.Instance.GetPlayer()!;
        float Reach = hero is ShooterController or MageController ? 5 : Arm;
        BaseCharacterController? near = null;
        int crowd = 0;
        bool slips = false;
        foreach (var enemy in Battle.Instance.listEnemies)
        {
            if (enemy.isDead) continue;
            slips |= Comes(enemy);
            if (!enemy.CanHurt) continue;
            if (near == null || Away(enemy) < Away(near)) near = enemy;
            if (Away(enemy) < MathF.Max(Crowd, Reach)) crowd++;
            if (!enemy.isAttack) striking.Remove(enemy);
            else if (striking.Add(enemy) && Away(enemy) < Danger && IsSeen()) threat = enemy;
        }
        foreach (var arrow in stage.FindAll<ArrowController>()) slips |= Comes(arrow);
        wary = threat ? wary + Time.Delta : 0;
        if (wary > Patience || threat is { isAttack: false } or { isDead: true } || threat && Away(threat) > Danger) threat = null;

        alone = near == null ? alone + Time.Delta : 0;
        bool isNear = near != null && Away(near) < Reach;
        float way = threat ? hero.positionX - threat.positionX : near != null ? near.positionX - hero.positionX : alone > Looks ? 1 : 0;
        dizzy = hero.buffController.IsConfused ? dizzy + Time.Delta : 0;
        var (right, left) = dizzy > Notices ? (Key.A, Key.D) : (Key.D, Key.A);
        input.Press(right, way > 0 && (threat || !isNear || hero.flipChar));
        input.Press(left, way < 0 && (threat || !isNear || !hero.flipChar));
        busy = isNear ? (busy + Time.Delta) % (Strikes + practice.Rests) : 0;
        input.Press(Key.J, isNear && !threat && !slips && busy < Strikes);
        input.Press(Key.L, threat || slips);
        int turn = (int)(stage.Clock.Now / practice.Thinks) % skills.Length;
        for (int i = 0; i < skills.Length; i++) input.Press(skills[i], crowd > 1 && i == turn);

        float Away(Component what) => MathF.Abs(what.Object.WorldPosition.X - hero.positionX);

        bool Comes(Component what)
        {
            float now = Away(what), speed = (places.GetValueOrDefault(what, now) - now) / MathF.Max(Time.Delta, 0.001f);
            places[what] = now;
            if (speed < 0 || now > Far) seen.Remove(what);
            if (speed < Fast || now > Arm + speed * Soon) return false;
            if (!seen.TryGetValue(what, out bool isSeen)) seen[what] = isSeen = IsSeen();
            return isSeen;
        }
    }
}

using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Gallery;

/// <summary>Walks up to whoever is nearest and strikes, with short rests. He steps or dashes out of two blows in three, and uses his skills in a crowd.
/// When nobody is there he looks around, then goes on to the right.</summary>
public sealed class SimpleFighter(Stage stage)
{
    const float Reach = 1.7f, Danger = 2.7f, Crowd = 3, Strikes = 1, Rests = 0.6f, Patience = 0.7f, Looks = 1.2f;

    readonly Input input = stage.Service<Input>();
    readonly HashSet<BaseCharacterController> striking = [];
    BaseCharacterController? threat;
    int blows;
    float busy, wary, alone;

    public void Play()
    {
        var hero = Battle.Now.GetPlayer()!;
        BaseCharacterController? near = null;
        int crowd = 0;
        foreach (var enemy in Battle.Now.listEnemies)
        {
            if (enemy.isDead || !enemy.CanHurt) continue;
            if (near == null || Away(enemy) < Away(near)) near = enemy;
            if (Away(enemy) < Crowd) crowd++;
            if (!enemy.isAttack) striking.Remove(enemy);
            else if (striking.Add(enemy) && Away(enemy) < Danger && ++blows % 3 != 0) threat = enemy;
        }
        wary = threat ? wary + Time.Delta : 0;
        if (wary > Patience || threat is { isAttack: false } or { isDead: true } || threat && Away(threat) > Danger) threat = null;

        alone = near == null ? alone + Time.Delta : 0;
        bool isNear = near != null && Away(near) < Reach;
        float way = threat ? hero.positionX - threat.positionX : near != null ? near.positionX - hero.positionX : alone > Looks ? 1 : 0;
        input.Press(Key.D, way > 0 && (threat || !isNear || hero.flipChar));
        input.Press(Key.A, way < 0 && (threat || !isNear || !hero.flipChar));
        busy = isNear ? (busy + Time.Delta) % (Strikes + Rests) : 0;
        input.Press(Key.J, isNear && !threat && busy < Strikes);
        input.Press(Key.L, threat);
        input.Press(Key.D1, crowd > 1);
        input.Press(Key.D2, crowd > 1);

        float Away(BaseCharacterController enemy) => MathF.Abs(enemy.positionX - hero.positionX);
    }
}

/*
 * Turns the ends of an enemy's clips, and the named events inside them, into game actions.
 * EndAnimation picks the follow-up by track, such as starting the AI after the entrance;
 * HandleEvent picks it by event name, such as a shot, a sound or speech. Neither keeps state here:
 * both act on the enemy, and the cast requires an EnemyController.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>Plays an enemy's clips. Track 0 is movement, 1 attacks, 2 hurt reactions and falls, 3 death, 4 the entrance, 5 single clips.</summary>
public class EnemySpineController(BaseCharacterController control, SpineView? view) : SpineController(control, view)
{
    EnemyController enemy => (EnemyController)control;

    public static SpineController GetEnemy(BaseCharacterController control) =>
        control is Boss4Controller ? new Boss4SpineController(control, control.Get<SpineView>()) : new EnemySpineController(control, control.Get<SpineView>());

    protected override void EndAnimation(TrackEntry entry)
    {
        switch (entry.Track)
        {
            // Movement returns before ClearIfOver; the other tracks reach it after their
            // follow-up.
            case 0: return;
            case 1: enemy.CheckLoopSpine(); break;
            case 2: enemy.CheckFallSpine(); break;
            case 4: EndEntrance(); break;
            case 5:
                // Reset before the callback, so a handler that sets it again keeps its value.
                enemy.isAttack = false;
                enemy.eventAnimFinish?.Invoke();
                break;
        }
        ClearIfOver(entry);
    }

    void EndEntrance()
    {
        if (!enemy.haveShowTime) return;
        enemy.eventShowTimeFinish?.Invoke();
        // A special boss raises the event but doesn't start its AI here.
        if (!(enemy.isBoss && enemy.isSpecial)) enemy.StartAIAttack();
        if (enemy is not { posRoot: true, transRoot: { } root }) return;
        ClearTracks();
        enemy.Object.WorldPosition = root.WorldPosition;
        enemy.Object.Depth = 0;
        // Must follow ClearTracks, which would otherwise remove this clip too.
        SetAnimation(0, enemy.a_idle, isLoop: true);
    }

    protected override void HandleEvent(TrackEntry entry, string name)
    {
        // The first match wins, so the enemy's own event names take precedence over fixed ones
        // such as "swing".
        if (name == enemy.e_Die)
        {
            enemy.GetDieColor();
            if (enemy.isDieWithChild) enemy.controlerParent?.GetDieColor();
        }
        else if (name == enemy.e_shoot)
        {
            enemy.ShootAction();
            enemy.enemySoundController?.PlayShoot();
        }
        else if (name == enemy.e_equake) enemy.ShakeGround();
        else if (name == enemy.e_FootStep) enemy.enemySoundController?.PlayStep();
        else if (name == "cast") enemy.CastNow();
        else if (name == "swing") enemy.enemySoundController?.PlaySwing();
        else if (name == "land") enemy.ShowLanding();
        else if (name == "says") enemy.Say(enemy.lastWords);
        else PlayClipEvent(name);
    }
}

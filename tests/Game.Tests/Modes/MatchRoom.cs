/*
 * Runs matches without a window on a stage with a fixed seed. The constructor registers the game's
 * parts; Enter then puts the hero and the chosen stage into the shared DataSceneManager and loads
 * the gameplay scene, which reads on from there as Until ticks the stage. SimpleFighter sets the
 * keys for one moment, so Play has to be called again between updates for him to react.
 */
using Krelo.Boot;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests;

/// <summary>Real matches without a window.</summary>
public abstract class MatchRoom : IDisposable
{
    protected readonly Stage stage;

    protected MatchRoom(int seed = 1)
    {
        stage = new(new() { Seed = seed });
        GameParts.Register(stage);
    }

    public virtual void Dispose() => stage.Dispose();

    protected static ManagerPVEMode Match => (ManagerPVEMode)ManagerModeBase.Instance!;
    protected static PlayerController Hero => Battle.Now.GetPlayer()!;

    /// <summary>Opens a stage, counted from 1, with a hero of some level.</summary>
    protected void Enter(int number, int level, int gear = 0)
    {
        var set = DataSceneManager.Instance;
        set.dataPlayer = new() { l = level, w = gear, a = gear, r = gear, v = gear, sl = [100, 1, 400, 1] };
        set.SaveDataPVE(TypeLevelMap.Normal, 0, number - 1, 0, 1, 1, 0);
        stage.Scenes.Load(nameof(NameScene.gameplayPVEMode));
        // The load needs updates to finish, so the stage is ticked until the scene's name becomes
        // current.
        Until(() => stage.Scenes.Current == nameof(NameScene.gameplayPVEMode), 30);
    }

    protected float Until(Func<bool> done, float longest)
    {
        // The condition is checked before each update, so one that already holds returns 0 without
        // moving the game.
        for (float t = 0; t < longest; t += Clock.Tick)
        {
            if (done()) return t;
            stage.Update();
        }
        Assert.Fail($"Not within {longest} s.");
        return 0;
    }
}

/// <summary>Walks up to whoever is nearest and strikes; when nobody is there he goes on to the right.</summary>
sealed class SimpleFighter(Stage stage)
{
    const float Reach = 1.7f;

    readonly Input input = stage.Service<Input>();

    public void Play()
    {
        var hero = Battle.Now.GetPlayer()!;
        BaseCharacterController? near = null;
        foreach (var enemy in Battle.Now.listEnemies)
            if (!enemy.isDead && enemy.CanHurt && (near == null || Away(enemy) < Away(near))) near = enemy;
        // Signed distance: positive means the enemy is to the right. Without an enemy, 1 makes him
        // walk right.
        float way = near == null ? 1 : near.positionX - hero.positionX;
        bool strikes = near != null && MathF.Abs(way) < Reach;
        // A direction key serves to approach or, within reach, to turn. At way 3 he holds D alone;
        // at 1.2 he holds J, plus D only while flipChar is set.
        input.Press(Key.D, !strikes && way > 0 || strikes && way > 0 && hero.flipChar);
        input.Press(Key.A, !strikes && way < 0 || strikes && way < 0 && !hero.flipChar);
        input.Press(Key.J, strikes);

        float Away(BaseCharacterController enemy) => MathF.Abs(enemy.positionX - hero.positionX);
    }
}

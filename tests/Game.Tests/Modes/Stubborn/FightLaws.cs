using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Rules that hold in every match, whatever the player does: the hero stays on the ground, visible and controllable; enemies can be reached; a cleared
/// section opens.</summary>
sealed class FightLaws(Stage stage)
{
    /// <summary>Seconds for which each rule may be broken.</summary>
    const float Out = 1, Aloft = 3, Held = 8, Away = 15, Visit = 30, Shut = 6, Nailed = 2, Weightless = 0.5f;
    const float Edge = 0.6f, Highest = 9, Body = 3;

    readonly Dictionary<(string, BaseCharacterController), float> since = [];
    float place;

    /// <summary>Returns the first broken rule, or null. Must be called once per update.</summary>
    public string? Broken()
    {
        var match = ManagerModeBase.Instance!;
        var (hero, enemies) = (match.mController, match.listEnemies);
        if (match.isFinishGame || hero.isDead) return null;
        float x = hero.positionX, above = hero.positionY - match.groundY;
        var camera = ManagerStateCamera.Instance!.cameraRig;
        bool isBeyond = x < Battle.Instance.posLeftGate - Edge || x > Battle.Instance.posRightGate + Edge;
        bool isUnseen = MathF.Abs(x - camera.Object.WorldPosition.X) > camera.HalfWidth;
        bool isHeld = match is not ManagerPVPMode { isStarted: false } && hero is { isControl: false } or { isStun: true } or { isFreeze: true };
        bool isShut = enemies.Count == 0 && ManagerSpawnEnemyBase.controls is ManagerTurnSpawnEnemy { isInSpawn: true, isFinish: false };
        return Lasts("has left the world", hero, !(above is > -0.5f and < Highest), 0)
            ?? Lasts("stands beyond a gate", hero, isBeyond, Out)
            ?? Lasts("can't be seen", hero, isUnseen, Out)
            ?? Lasts("doesn't come down", hero, !hero.grounded, Aloft)
            ?? Lasts("has lost his weight", hero, hero is { rigitBody.GravityScale: 0, inputHandler.isDash: false, isSkill: false }, Weightless)
            ?? Lasts("can't be played", hero, isHeld, Held)
            ?? Lasts("runs on the spot", hero, IsNailed(hero, enemies), Nailed)
            ?? Lasts("has beaten everybody, and the way stays shut", hero, isShut, Shut)
            ?? enemies.Select(enemy => Lasts("can't be reached", enemy, IsAway(enemy, match.groundY), IsGuest(enemy) ? Visit : Away))
                .FirstOrDefault(broken => broken != null);
    }

    static bool IsAway(BaseCharacterController enemy, float ground) =>
        !enemy.isDead && (Battle.Instance.IsOutOfGate(enemy.positionX) != 0 || enemy.positionY > ground + Highest || !enemy.CanHurt);

    /// <summary>A boss that only passes through and leaves undefeated.</summary>
    static bool IsGuest(BaseCharacterController enemy) => enemy is EnemyController { isBoss: true, isSpecial: true };

    /// <summary>Whether the hero tries to walk and doesn't move, though neither an enemy nor a gate is in his way.</summary>
    bool IsNailed(PlayerController hero, List<BaseCharacterController> enemies)
    {
        float way = hero.inputHandler.MoveInput, from = place, x = place = hero.positionX;
        if (way == 0 || !hero.isControl || !hero.grounded || hero.isAttack || hero.isSkill || hero.IsInHitStop || stage.Clock.Delta == 0) return false;
        if (Battle.Instance.IsOutOfGate(x + way) != 0 || MathF.Abs(x - from) > 0.001f) return false;
        foreach (var enemy in enemies)
            if (MathF.Abs(enemy.positionX - x) < Body) return false;
        return true;
    }

    string? Lasts(string what, BaseCharacterController who, bool isSo, float longest)
    {
        float time = since[(what, who)] = isSo ? since.GetValueOrDefault((what, who)) + stage.Clock.Delta : 0;
        return time > longest ? $"{who.Object.Name} {what}, at {who.positionX:0.0}, {who.positionY:0.0}" : null;
    }
}

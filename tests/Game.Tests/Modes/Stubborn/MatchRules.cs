using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>Rules that hold in every match, whatever the player does: the hero stays on the ground, visible and controllable; enemies can be reached; a cleared
/// section opens.</summary>
sealed class MatchRules(Stage stage)
{
    /// <summary>Seconds for which each rule may be broken.</summary>
    const float OutOfViewSeconds = 1, AirborneSeconds = 3, UncontrollableSeconds = 8, UnreachableSeconds = 15, PassingBossSeconds = 30, ClosedGateSeconds = 6, StuckSeconds = 2, NoGravitySeconds = 0.5f;
    const float GateMargin = 0.6f, MaxHeight = 9, BodyWidth = 3;

    readonly Dictionary<(string, BaseCharacterController), float> secondsBroken = [];
    float place;

    /// <summary>Returns the first broken rule, or null. Must be called once per update.</summary>
    public string? FindBrokenRule()
    {
        var match = ManagerModeBase.Instance!;
        var hero = match.mController;
        var enemies = match.listEnemies;
        if (match.isFinishGame || hero.isDead) return null;
        float x = hero.positionX, above = hero.positionY - match.groundY;
        var camera = ManagerStateCamera.Instance!.cameraRig;
        bool isBeyond = x < Battle.Instance.posLeftGate - GateMargin || x > Battle.Instance.posRightGate + GateMargin;
        bool isUnseen = MathF.Abs(x - camera.Object.WorldPosition.X) > camera.HalfWidth;
        bool isHeld = match is not ManagerPVPMode { isStarted: false } && hero is { isControl: false } or { isStun: true } or { isFreeze: true };
        bool isShut = enemies.Count == 0 && ManagerSpawnEnemyBase.controls is ManagerTurnSpawnEnemy { isInSpawn: true, isFinish: false };
        return CheckDuration("has left the world", hero, !(above is > -0.5f and < MaxHeight), 0)
            ?? CheckDuration("stands beyond a gate", hero, isBeyond, OutOfViewSeconds)
            ?? CheckDuration("can't be seen", hero, isUnseen, OutOfViewSeconds)
            ?? CheckDuration("doesn't come down", hero, !hero.grounded, AirborneSeconds)
            ?? CheckDuration("has lost his weight", hero, hero is { rigitBody.GravityScale: 0, inputHandler.isDash: false, isSkill: false }, NoGravitySeconds)
            ?? CheckDuration("can't be played", hero, isHeld, UncontrollableSeconds)
            ?? CheckDuration("runs on the spot", hero, IsStuck(hero, enemies), StuckSeconds)
            ?? CheckDuration("has beaten everybody, and the way stays shut", hero, isShut, ClosedGateSeconds)
            ?? enemies.Select(enemy => CheckDuration("can't be reached", enemy, IsUnreachable(enemy, match.groundY), IsPassingBoss(enemy) ? PassingBossSeconds : UnreachableSeconds))
                .FirstOrDefault(broken => broken != null);
    }

    static bool IsUnreachable(BaseCharacterController enemy, float ground) =>
        !enemy.isDead && (Battle.Instance.IsOutOfGate(enemy.positionX) != 0 || enemy.positionY > ground + MaxHeight || !enemy.CanHurt);

    /// <summary>A boss that only passes through and leaves undefeated.</summary>
    static bool IsPassingBoss(BaseCharacterController enemy) => enemy is EnemyController { isBoss: true, isSpecial: true };

    /// <summary>Whether the hero tries to walk and doesn't move, though neither an enemy nor a gate is in his way.</summary>
    bool IsStuck(PlayerController hero, List<BaseCharacterController> enemies)
    {
        float way = hero.inputHandler.MoveInput, from = place, x = place = hero.positionX;
        if (way == 0 || !hero.isControl || !hero.grounded || hero.isAttack || hero.isSkill || hero.IsInHitStop || stage.Clock.Delta == 0)
            return false;
        if (Battle.Instance.IsOutOfGate(x + way) != 0 || MathF.Abs(x - from) > 0.001f) return false;
        foreach (var enemy in enemies)
            if (MathF.Abs(enemy.positionX - x) < BodyWidth) return false;
        return true;
    }

    string? CheckDuration(string what, BaseCharacterController who, bool isSo, float maxSeconds)
    {
        float time = secondsBroken[(what, who)] = isSo ? secondsBroken.GetValueOrDefault((what, who)) + stage.Clock.Delta : 0;
        return time > maxSeconds ? $"{who.Object.Name} {what}, at {who.positionX:0.0}, {who.positionY:0.0}" : null;
    }
}

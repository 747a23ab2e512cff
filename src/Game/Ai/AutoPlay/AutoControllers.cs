using Krelo.Combat;

namespace Krelo.Ai;

/// <summary>Plays heroes with melee weapons.</summary>
public sealed class AutoSlashController(PlayerController hero) : AutoPlayerController(hero)
{
    public override void AddAI() => aiBase ??= Opponents.Of(player) switch
    {
        Opponents.Kind.Enemies => new SlashAttackEnemyAI(player),
        Opponents.Kind.Heroes => new SlashAttackPlayerAI(player),
        _ => null,
    };
}

/// <summary>Plays heroes with ranged weapons.</summary>
public sealed class ShooterAutoController(PlayerController hero) : AutoPlayerController(hero)
{
    public override void AddAI() => aiBase ??= Opponents.Of(player) switch
    {
        Opponents.Kind.Enemies => new ShooterAttackEnemyAI(player),
        Opponents.Kind.Heroes => new ShooterAttackPlayerAI(player),
        _ => null,
    };
}

/// <summary>Tells which kind of opponents an AI hero faces in the current match, if any.</summary>
static class Opponents
{
    public enum Kind { None, Enemies, Heroes }

    public static Kind Of(PlayerController hero) => Battle.Instance.CurrentModePlay switch
    {
        TypeMode.PVEMode or TypeMode.SurvivalMode or TypeMode.TrickMode or TypeMode.RaidMode => Kind.Enemies,
        TypeMode.PVPMode or TypeMode.Ladder when hero.isEnemy => Kind.Heroes,       // only the opponent, not the player's own hero
        TypeMode.TeamBattle => Kind.Heroes,
        _ => Kind.None,
    };
}

/*
 * Provides the charm effects in a form that fighters can hold and call without consequence. The
 * Enable flags are constantly false and the methods that return nothing have empty bodies, so a
 * caller may test the flag first or simply call. The few settable properties store their value,
 * but nothing here reads it.
 */
using Krelo.Engine;

namespace Krelo.Combat;

// Effects of charms. Nobody can wear these charms yet, so the effects sleep: fighters have them and call them, and nothing comes of it.

// ---- over time

public sealed class AddHealthLoopTime(PlayerController hero) : HealthUnit
{
    public BaseCharacterController Controller { get; } = hero;
    public float Time { get; set; }
    public void Run() { }
}

/// <summary>
/// Adds no members, so its behaviour is entirely that of the base class.
/// </summary>
public sealed class HpToDamageLoop : IndependantAttribute;
public class ReduceEnemyHealthLoopTime : HealthUnit;
public sealed class CursedDoll : ReduceEnemyHealthLoopTime;
public sealed class BlackAcid : ReduceEnemyHealthLoopTime;
public sealed class PlayerReduceTimeHealthLoop : HealthUnit;

// ---- on a hit

public class AddStatOneTime
{
    public bool Enable => false;
    /// <summary>
    /// Returns false without touching the attribute. The subclasses below don't override it, so
    /// they answer the same.
    /// </summary>
    public virtual bool AddTo(Attribute attribute) => false;
}

public sealed class TimeAddStatStackCount : AddStatOneTime
{
    public void IncreaseStack() { }
}

public sealed class TimeBleed : AddStatOneTime
{
    public void BleedTo(BaseCharacterController target) { }
}

public sealed class AddAllStatsStackCount
{
    public bool Enable => false;
    public void IncreaseStack() { }
}

public sealed class MaskOfEnvy
{
    public bool Enable => false;
    public void OnAttackEnemy(BaseCharacterController target) { }
}

public sealed class MaskOfLust
{
    public bool Enable => false;
    public void OnAttackEnemy(BaseCharacterController target) { }
}

public sealed class SnowFlower
{
    public void Run(BaseCharacterController attacker) { }
}

/// <summary>A wound that goes on and on. Everybody can get it.</summary>
public sealed class Gungnir : Component
{
    public bool Enable => false;
    public void Run(BaseCharacterController attacker) { }
    public void Reset() { }
    public void Dead() { }
}

// ---- by themselves

public sealed class HolyGrail;
public sealed class DropItem;
public sealed class DropGold : IndependantAttribute;
public sealed class DropRateMaterial { public bool Enable => false; }
public sealed class Summoner;

public sealed class DongSonDrum : Component, FinalValue
{
    /// <summary>
    /// Ignores param and returns 0, which changes nothing for a caller that adds the result but
    /// would wipe out a value that it replaces.
    /// </summary>
    public float GetFinal(float param = 0) => 0;
}

public sealed class DoubleDash
{
    public bool Enable => false;
    /// <summary>
    /// Keeps what is written, independently of SetDoubleDash and DisableDash, while Enable and
    /// IsRunning stay false.
    /// </summary>
    public bool CanDash { get; set; }
    public bool IsRunning => false;
    public void SetDoubleDash() { }
    public void DisableDash() { }
}

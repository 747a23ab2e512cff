using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Lets shots hit enemies and clicked things that are nearer than the tip of the weapon.</summary>
static class PointBlank
{
    /// <summary>Distance in units by which a shot begins before such an enemy, so that it still touches it.</summary>
    const float StartMargin = 0.15f;

    /// <summary>Returns where a shot begins: at <paramref name="tip"/>, or nearer to the hero if an enemy or a clicked thing stands between them.</summary>
    public static Vector2 Start(PlayerController hero, Vector2 tip)
    {
        float side = hero.flipChar ? -1 : 1, length = (tip.X - hero.positionX) * side, nearest = length;
        if (hero.inputHandler.ClickedThing is { Bounds: var thing } && MathF.Abs(thing.Centre.X - hero.positionX) < length)
            return new(hero.positionX, MathF.Min(tip.Y, thing.Bottom));
        foreach (var enemy in hero.isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies)
            if (enemy && !enemy.isDead && enemy.CanHurt && DistanceAhead(enemy, hero.positionX, side) is >= 0 and var away && away < nearest)
                nearest = away;
        return nearest < length ? tip with { X = hero.positionX + (nearest - StartMargin) * side } : tip;
    }

    /// <summary>Distance ahead to the middle of the enemy; 0 if that is behind the hero but the body still reaches ahead, below 0 if all of it is
    /// behind.</summary>
    static float DistanceAhead(BaseCharacterController enemy, float from, float side)
    {
        float middle = (enemy.positionX - from) * side;
        return middle < 0 && enemy.Get<Shape>() is { } body && middle + body.Bounds.Width / 2 > StartMargin ? 0 : middle;
    }
}

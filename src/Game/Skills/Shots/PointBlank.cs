using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Whoever has come closer than a weapon is long.</summary>
static class PointBlank
{
    /// <summary>Behind him by so much a shot begins, so that it still meets him.</summary>
    const float Behind = 0.15f;

    /// <summary>Where a shot begins that would leave at <paramref name="tip"/>: nobody between a hero and the end of his weapon is spared.</summary>
    public static Vector2 Start(PlayerController hero, Vector2 tip)
    {
        float side = hero.flipChar ? -1 : 1, length = (tip.X - hero.positionX) * side, nearest = length;
        foreach (var enemy in hero.isEnemy ? Battle.Instance.listPlayers : Battle.Instance.listEnemies)
            if (enemy && !enemy.isDead && enemy.CanHurt && Away(enemy, hero.positionX, side) is >= 0 and var away && away < nearest) nearest = away;
        return nearest < length ? tip with { X = hero.positionX + (nearest - Behind) * side } : tip;
    }

    /// <summary>How far ahead his middle is; 0 if a hero stands in the front half of him, less if he is behind.</summary>
    static float Away(BaseCharacterController enemy, float from, float side)
    {
        float middle = (enemy.positionX - from) * side;
        return middle < 0 && enemy.Get<Shape>() is { } body && middle + body.Bounds.Width / 2 > Behind ? 0 : middle;
    }
}

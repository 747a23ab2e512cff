using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Attacks where the player clicks, as the attack button does: an enemy, else a thing that can be struck, else to that side of the hero. If that side
/// is empty, an enemy who can strike the hero from the other side. Lies behind the action buttons.</summary>
public sealed class FieldClickArea : Widget
{
    /// <summary>Distances up to which a click means an enemy or a thing, in world units. Enemies have often moved on when a hasty click comes.</summary>
    const float EnemyMargin = 1.2f, ThingMargin = 0.3f;
    /// <summary>From this distance, most enemies can strike the hero.</summary>
    const float AttackerMargin = 2;

    readonly List<Shape> found = new(8);
    readonly Func<SceneObject, bool> isEnemyInReach;
    PlayerController? hero;

    public FieldClickArea()
    {
        TakesInput = true;
        isEnemyInReach = body => IsEnemy(body) && MathF.Abs(body.X - hero!.positionX) <= hero.rangeAttack;
    }

    /// <summary>Finds the body nearest to a point of the field. Must not allocate: a held click searches in each update.</summary>
    Shape? FindNear(Vector2 point, float margin, Func<SceneObject, bool> isMeant)
    {
        found.Clear();
        Physics.Overlap(point, margin, 1 << CollisionLayers.Characters, found);
        Shape? nearest = null;
        float least = float.MaxValue;
        foreach (var body in found)
        {
            float away = MathF.Abs(body.Bounds.Centre.X - point.X);
            if (away < least && isMeant(body.Object)) { nearest = body; least = away; }
        }
        return nearest;
    }

    Shape? FindTarget(Vector2 point) => FindNear(point, EnemyMargin, IsEnemy) ?? FindNear(point, ThingMargin, body => body.Tag == "Trap");

    static bool IsEnemy(SceneObject thing) => CharacterLookup.Of(thing) is { isDead: false } character && Battle.Instance.listEnemies.Contains(character);

    /// <summary>Finds an enemy who can strike the hero, unless others are visible on the side of the click. The player has often clicked where this enemy was
    /// a moment ago.</summary>
    Shape? FindAttacker(PlayerController hero, Camera camera, float clickX)
    {
        bool IsOnThatSide(BaseCharacterController enemy) => !enemy.isDead && (enemy.positionX - hero.positionX) * (clickX - hero.positionX) > 0
            && MathF.Abs(enemy.positionX - camera.Object.WorldPosition.X) < camera.HalfWidth;
        return Battle.Instance.listEnemies.Exists(IsOnThatSide) ? null : FindNear(hero.Object.WorldPosition, AttackerMargin, IsEnemy);
    }

    protected override void OnPress(Vector2 at)
    {
        hero = Battle.Instance.GetPlayer();
        if (hero == null || Renderer.Of(Stage).Camera is not { } camera) return;
        var point = camera.ToWorld(at);
        float away = point.X - hero.positionX;
        // the hero often runs past a resting pointer: a click there doesn't turn him back
        hero.inputHandler.Click(FindTarget(point) ?? FindAttacker(hero, camera, point.X), MathF.Abs(away) > EnemyMargin ? MathF.Sign(away) : 0);
    }

    protected override void OnHold(float seconds)
    {
        // in a crowd, the next enemy under the pointer, but nobody out of reach: holding doesn't make the hero walk
        if (hero is { inputHandler.AimsAtPointer: true } && Renderer.Of(Stage).Camera is { } camera)
            hero.inputHandler.Aim(FindNear(camera.ToWorld(Stage.Service<Input>().Pointer), EnemyMargin, isEnemyInReach));
    }

    protected override void OnRelease(bool inside) => hero?.inputHandler.ReleaseClick();
    protected override void OnCancel() => hero?.inputHandler.ReleaseClick();

    protected override void OnDisable()
    {
        base.OnDisable();
        hero?.inputHandler.ReleaseClick();
    }
}

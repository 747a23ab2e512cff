using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A part of a large character that takes hits for it.</summary>
public interface IBodyPart
{
    BaseCharacterController Character { get; }
}

/// <summary>Finds the character that a touched object belongs to.</summary>
public static class CharacterLookup
{
    public static BaseCharacterController? Of(SceneObject thing) => thing.Get<BaseCharacterController>() ?? thing.Get<IBodyPart>()?.Character;

    /// <summary>Returns the character that a projectile has touched and may hurt, otherwise null. A character that this projectile has already hit counts even
    /// if it died of it. Large characters are hit at their parts.</summary>
    public static BaseCharacterController? FindTarget(in Touch touch, BaseCharacterController? shooter, HitArea? shot = null)
    {
        if (touch.Tag is not ("Enemy" or "Player")) return null;
        var body = touch.Object.Get<BaseCharacterController>();
        if (body is { TakesHits: false }) return null;
        body ??= touch.Object.Get<IBodyPart>()?.Character;
        if (!body || body == shooter) return null;
        return body is { isDead: false, CanHurt: true } || shot && shot.HasHit(body) ? body : null;
    }
}

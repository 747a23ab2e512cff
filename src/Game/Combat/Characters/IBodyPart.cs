using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>A place of a large body that takes hits for it.</summary>
public interface IBodyPart
{
    BaseCharacterController Whole { get; }
}

/// <summary>Finds whose body something has touched.</summary>
public static class Bodies
{
    public static BaseCharacterController? Of(SceneObject thing) => thing.Get<BaseCharacterController>() ?? thing.Get<IBodyPart>()?.Whole;

    /// <summary>Whom a shot may hurt: the living on the other side, also if they are no longer living because of it. Large ones are
    /// hit at their parts.</summary>
    public static BaseCharacterController? Struck(in Touch touch, BaseCharacterController? shooter, BlowArea? shot = null)
    {
        if (touch.Tag is not ("Enemy" or "Player")) return null;
        var body = touch.Object.Get<BaseCharacterController>();
        if (body is { TakesHits: false }) return null;
        body ??= touch.Object.Get<IBodyPart>()?.Whole;
        if (!body || body == shooter) return null;
        return body is { isDead: false, CanHurt: true } || shot && shot.HasMet(body) ? body : null;
    }
}

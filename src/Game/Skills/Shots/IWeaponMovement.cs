using System.Numerics;
using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>A shot that flies straight.</summary>
public interface IWeaponMovement
{
    /// <summary>It has ended: it met somebody, or it has flown far enough.</summary>
    event Action? OnFinishedMove;

    void Move(Vector2 targetPos);
    void SetController(BaseCharacterController controller);
}

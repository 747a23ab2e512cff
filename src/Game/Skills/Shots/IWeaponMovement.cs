using System.Numerics;
using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>A projectile that flies straight ahead.</summary>
public interface IWeaponMovement
{
    /// <summary>Raised when the flight has ended, by a hit or after its lifetime.</summary>
    event Action? OnFinishedMove;

    void Move(Vector2 targetPos);
    void SetController(BaseCharacterController controller);
}

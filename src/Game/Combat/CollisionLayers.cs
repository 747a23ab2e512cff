using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>The physics layers of a match. Characters stand on the ground and walk past each other; attacks touch only characters.</summary>
public static class CollisionLayers
{
    public const int Ground = 1, Block = 2, Characters = 3, Attacks = 4, Pickups = 5;
    public const int Standing = 1 << Ground | 1 << Block;

    internal static void Arrange()
    {
        Physics.SetCollision(Characters, Characters, collide: false);
        Physics.SetCollision(Attacks, Attacks, collide: false);
        Physics.SetCollision(Attacks, Pickups, collide: false);
        Physics.SetCollision(Pickups, Pickups, collide: false);
    }
}

/*
 * Keeps one playback factor for a character's clips. SetSpeed works it out from the kind of speed,
 * stores it and then raises OnSpeedChange with the result, so listeners receive the final factor
 * and not the argument.
 */
namespace Krelo.Combat;

/// <summary>Playback speed of a character's clips.</summary>
public interface ISpeed
{
    event Action<SpeedType, float> OnSpeedChange;
    void SetSpeed(SpeedType speedType, float speed, BaseCharacterController controller);
    float GetSpeed();
}

/// <summary>The clips of an attack follow the attack speed, all others their own.</summary>
public sealed class SpeedCharacter : ISpeed
{
    float _speed = 1;

    public event Action<SpeedType, float> OnSpeedChange = delegate { };

    public void SetSpeed(SpeedType speedType, float speed, BaseCharacterController controller)
    {
        // For attack speed the argument is a bonus on top of the stat: a final stat of 1.2 and a
        // bonus of 0.3 give 1.5. Normal speed is taken as it is, and other kinds reset the factor
        // to 1.
        _speed = speedType switch { SpeedType.NormalSpeed => speed, SpeedType.AttackSpeed => AttackSpeed(speed, controller), _ => 1 };
        OnSpeedChange(speedType, _speed);
    }

    static float AttackSpeed(float bonus, BaseCharacterController controller)
    {
        if (controller.stat?.attackSpeed is { } speed) return speed.GetFinal() + bonus;
        Log.Error($"There is no attack speed {controller.Object.Name}");
        return 1;
    }

    public float GetSpeed() => _speed;
    [PublicApi] public void SetDefaultSpeed(float speed) => _speed = speed;
    [PublicApi] public void SetNormalSpeed(float speed) => _speed = speed;
}

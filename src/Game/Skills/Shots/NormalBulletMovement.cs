using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>What a shot does when it meets somebody: it ends, it rains, or it goes through.</summary>
public enum TypeNormalBullet { Normal, ArrowRain, Combo }

/// <summary>An ordinary shot of the gun or the bow.</summary>
public sealed class NormalBulletMovement : BulletMovement
{
    /// <summary>Template of what is seen when it ends.</summary>
    public string effectController = "";
    public TypeNormalBullet typeNormalBullet;

    protected override void OnEnable()
    {
        base.OnEnable();
        typeNormalBullet = TypeNormalBullet.Normal;
    }

    protected override void Land()
    {
        if (Impact(effectController, true) is ArrowEffectController arrow) arrow.IsPlaySoundLanding = typeNormalBullet == TypeNormalBullet.ArrowRain;
        FinishedMove();
    }

    protected override void Strike(BaseCharacterController body)
    {
        if (typeNormalBullet == TypeNormalBullet.Combo) return;
        Impact(effectController, false);
        FinishedMove();
    }
}

/// <summary>The arrow of a long pull: nobody stops it.</summary>
public sealed class ChargeShotMovement : BulletMovement
{
    public string effectController = "";

    protected override void Strike(BaseCharacterController body) => Impact(effectController, false);
}

/// <summary>One of seven arrows at once: it goes through everybody and ends in the ground.</summary>
public sealed class MultiShotMovement : BulletMovement
{
    public string effectController = "";

    protected override void Land()
    {
        if (Impact(effectController, true) is ArrowEffectController arrow) arrow.IsPlaySoundLanding = true;
        FinishedMove();
    }

    protected override void Strike(BaseCharacterController body) => Impact(effectController, false);
}

/// <summary>A small rocket that only means to be seen, or slows down whom it passes.</summary>
public sealed class JetRocketMovement : BulletMovement
{
    public override void SetController(BaseCharacterController controller) { }
    protected override void Land() => FinishedMove();
}

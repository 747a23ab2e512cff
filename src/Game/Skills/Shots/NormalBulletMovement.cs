using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>What a projectile does at a target: Normal ends, ArrowRain ends with a sound on the ground, Combo goes through.</summary>
public enum TypeNormalBullet { Normal, ArrowRain, Combo }

/// <summary>A normal projectile of the gun or the bow.</summary>
public sealed class NormalBulletMovement : BulletMovement
{
    /// <summary>Template of the effect at its end.</summary>
    public string effectController = "";
    public TypeNormalBullet typeNormalBullet;

    protected override void OnEnable()
    {
        base.OnEnable();
        typeNormalBullet = TypeNormalBullet.Normal;
    }

    protected override void Land()
    {
        if (ShowImpact(effectController, onGround: true) is ArrowEffectController arrow)
            arrow.IsPlaySoundLanding = typeNormalBullet == TypeNormalBullet.ArrowRain;
        FinishedMove();
    }

    protected override void Strike(BaseCharacterController body)
    {
        if (typeNormalBullet == TypeNormalBullet.Combo) return;
        ShowImpact(effectController, onGround: false);
        FinishedMove();
    }
}

/// <summary>The arrow of a charged shot. It goes through all targets.</summary>
public sealed class ChargeShotMovement : BulletMovement
{
    public string effectController = "";

    protected override void Strike(BaseCharacterController body) => ShowImpact(effectController, onGround: false);
}

/// <summary>One of seven arrows that are shot at once. It goes through all targets and ends in the ground.</summary>
public sealed class MultiShotMovement : BulletMovement
{
    public string effectController = "";

    protected override void Land()
    {
        if (ShowImpact(effectController, onGround: true) is ArrowEffectController arrow) arrow.IsPlaySoundLanding = true;
        FinishedMove();
    }

    protected override void Strike(BaseCharacterController body) => ShowImpact(effectController, onGround: false);
}

/// <summary>A small projectile without damage. It is only visual, or slows down what it touches.</summary>
public sealed class JetRocketMovement : BulletMovement
{
    public override void SetController(BaseCharacterController controller) { }
    protected override void Land() => FinishedMove();
}

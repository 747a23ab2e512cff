using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Hit area of an effect. It hits everyone inside once, or repeatedly for as long as it is open.</summary>
public sealed class EffectHitArea
{
    readonly SceneObject thing;
    readonly HitArea hitArea;
    float left, pause;
    bool isOpen;

    /// <summary>Seconds that one strike lasts, and seconds from one strike to the next; 0 strikes only once.</summary>
    public float StrikeSeconds = 0.12f, Interval;
    /// <summary>Seconds until the first of several strikes: a flame needs them to reach its length.</summary>
    public float Delay;
    /// <summary>Seconds of hit stop, and strength of the knockback; 1 for an ordinary attack.</summary>
    public float Freeze = 0.04f, Push = 1;

    public ShooterDamageController Damage { get; }

    public EffectHitArea(SceneObject owner, string name, System.Numerics.Vector2 size, System.Numerics.Vector2 offset)
    {
        thing = new SceneObject(name, owner) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        thing.Hide();
        thing.Add<BoxShape>(s =>
        {
            s.IsTrigger = true;
            s.Size = size;
            s.Offset = offset;
        });
        hitArea = thing.Add<HitArea>();
        Damage = thing.Add<ShooterDamageController>();
    }

    public void SetController(BaseCharacterController owner)
    {
        Damage.typePlayer = owner.typePlayer;
        Damage.characterController = owner;
    }

    public void Open()
    {
        isOpen = true;
        if (Delay > 0) { left = 0; pause = Delay; } else Strike();
    }

    public void Close()
    {
        isOpen = false;
        thing.Hide();
    }

    void Strike()
    {
        hitArea.Launch(Freeze, Push);
        left = StrikeSeconds;
        pause = Interval;
        thing.Show();
    }

    /// <summary>Called by its owner in each update.</summary>
    public void Advance(float time)
    {
        if (!isOpen) return;
        if (left > 0 && (left -= time) <= 0) thing.Hide();
        if (Interval <= 0 && left <= 0) isOpen = false;
        else if (Interval > 0 && (pause -= time) <= 0) Strike();
    }
}

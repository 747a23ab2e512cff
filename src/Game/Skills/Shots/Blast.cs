using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Hit area of an effect. It hits everyone inside once, or repeatedly for as long as it is open.</summary>
public sealed class Blast
{
    readonly SceneObject thing;
    readonly HitArea blow;
    float left, pause;
    bool isOpen;

    /// <summary>Seconds that one strike lasts, and seconds from one strike to the next; 0 strikes only once.</summary>
    public float Lasts = 0.12f, Every;
    /// <summary>Seconds until the first of several strikes: a flame needs them to reach its length.</summary>
    public float Delay;
    /// <summary>Seconds of hit stop, and strength of the knockback; 1 for an ordinary attack.</summary>
    public float Freeze = 0.04f, Push = 1;

    public ShooterDamageController Damage { get; }

    public Blast(SceneObject owner, string name, System.Numerics.Vector2 size, System.Numerics.Vector2 offset)
    {
        thing = new SceneObject(name, owner) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
        thing.Hide();
        thing.Add<BoxShape>(s => (s.IsTrigger, s.Size, s.Offset) = (true, size, offset));
        blow = thing.Add<HitArea>();
        Damage = thing.Add<ShooterDamageController>();
    }

    public void SetController(BaseCharacterController owner) => (Damage.typePlayer, Damage.characterController) = (owner.typePlayer, owner);

    public void Open()
    {
        isOpen = true;
        if (Delay > 0) (left, pause) = (0, Delay); else Strike();
    }

    public void Close()
    {
        isOpen = false;
        thing.Hide();
    }

    void Strike()
    {
        blow.Launch(Freeze, Push);
        (left, pause) = (Lasts, Every);
        thing.Show();
    }

    /// <summary>Called by its owner in each update.</summary>
    public void Advance(float time)
    {
        if (!isOpen) return;
        if (left > 0 && (left -= time) <= 0) thing.Hide();
        if (Every <= 0 && left <= 0) isOpen = false;
        else if (Every > 0 && (pause -= time) <= 0) Strike();
    }
}

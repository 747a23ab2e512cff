using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An area of an effect that strikes for a moment, everybody in it once; or again and again for as long as it is open.</summary>
public sealed class Blast
{
    readonly SceneObject thing;
    readonly BlowArea blow;
    float left, pause;
    bool isOpen;

    /// <summary>Seconds that it strikes, and from one stroke to the next; 0 strikes once.</summary>
    public float Lasts = 0.12f, Every;
    /// <summary>Seconds until the first stroke of those that strike again and again: a flame needs them to get there.</summary>
    public float Delay;
    public float Freeze = 0.04f, Push = 1;

    public ShooterDamageController Damage { get; }

    public Blast(SceneObject owner, string name, System.Numerics.Vector2 size, System.Numerics.Vector2 offset)
    {
        thing = new SceneObject(name, owner) { Layer = Layers.Attacks, Tag = PlayerController.TagPlayerAttack };
        thing.Hide();
        thing.Add<BoxShape>(s => (s.IsTrigger, s.Size, s.Offset) = (true, size, offset));
        blow = thing.Add<BlowArea>();
        Damage = thing.Add<ShooterDamageController>();
    }

    public bool IsOpen => isOpen;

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

    /// <summary>Its owner lets time pass for it.</summary>
    public void Advance(float time)
    {
        if (!isOpen) return;
        if (left > 0 && (left -= time) <= 0) thing.Hide();
        if (Every <= 0 && left <= 0) isOpen = false;
        else if (Every > 0 && (pause -= time) <= 0) Strike();
    }
}

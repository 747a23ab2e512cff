using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An object that falls from the sky, hurts what it touches, and ends on the ground.</summary>
public sealed class ItemRainDrop : Component, ITouchListener
{
    const float MaxLifetime = 30, MinHeight = -1, HurtSeconds = 0.1f;

    public DamageController damgeControler = null!;
    /// <summary>Its drawing while it falls.</summary>
    public Prop spriteRender = null!;
    /// <summary>Effect and sound of the landing.</summary>
    public string effect = "", sound = "";
    public BaseCharacterController? characterController;
    /// <summary>Velocity along its own axes.</summary>
    public Vector2 GoRoi;
    /// <summary>Whether it has landed.</summary>
    public bool isTake;

    Body rigitBody = null!;
    float age, secondsLying;

    protected override void OnCreate() => rigitBody = Get<Body>()!;

    protected override void OnEnable()
    {
        isTake = false;
        age = secondsLying = 0;
        rigitBody.Kind = BodyKind.Dynamic;
        spriteRender.Object.Show();
    }

    /// <param name="totalChild">Number of objects among which the damage of an enemy's hit is divided.</param>
    public void InitSkill(bool isUseDamgeChild, int totalChild)
    {
        CastHit.SetHit(damgeControler, characterController!);
        if (isUseDamgeChild)
        {
            damgeControler.isChilds = true;
            damgeControler.reduceDamge = totalChild;
            damgeControler.isSkill = true;
        }
    }

    public void SetPos(Vector2 posShow) => Object.WorldPosition = posShow;
    public void SetPhysic(Vector2 rangePhysic) => GoRoi = rangePhysic;

    protected override void OnUpdate()
    {
        if ((age += Time.Delta) >= MaxLifetime || isTake && (secondsLying += Time.Delta) >= HurtSeconds) SmartPool.Instance.Despawn(Object);
        else if (!isTake)
        {
            Object.WorldPosition += Vector2.TransformNormal(GoRoi, Object.World) * Time.Delta;
            if (Object.WorldPosition.Y < MinHeight) HitGround();
        }
    }

    public void OnTouch(in Touch touch)
    {
        if (touch.Phase == TouchPhase.Enter && !isTake && touch.Tag is "ground" or "Player")
            HitGround();
    }

    void HitGround()
    {
        if (isTake) return;
        isTake = true;
        rigitBody.Kind = BodyKind.Kinematic;
        spriteRender.Object.Hide();
        Effects.Show(effect, Object.WorldPosition);
        if (sound != "") Stage.Service<Sound>().Play(sound, at: Object.WorldPosition, volume: 0.5f);
    }
}

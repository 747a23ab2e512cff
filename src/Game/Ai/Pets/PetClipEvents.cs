using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Ai;

/// <summary>What happens at an event of a companion's clips, besides the hits of the clip.</summary>
/// <param name="At">Position of the effects, ahead and up. Projectiles start at the tip of its weapon instead.</param>
/// <param name="Throws">Template of a projectile, or of a strike on its target; empty for none.</param>
public sealed record PetClipEvent(string Event, Vector2 At, string Sound, string[] Effects, string Throws = "", bool Quakes = false);

public partial class PetController
{
    const float AheadDistance = 4;

    public PetClipEvent[] clipEvents = [];

    /// <summary>Carries out everything for a clip event. Returns false if there is nothing.</summary>
    public bool Do(string moment)
    {
        bool known = false;
        foreach (var clipEvent in clipEvents)
            if (clipEvent.Event == moment)
            {
                Do(clipEvent);
                known = true;
            }
        return known;
    }

    void Do(PetClipEvent clipEvent)
    {
        var at = clipEvent.Throws == "" ? Object.ToWorld(clipEvent.At) : skeletonAnimation.PositionOf("tip");
        foreach (var effect in clipEvent.Effects) Effects.Show(effect, at, flipped: flipChar);
        if (clipEvent.Sound != "") soundController?.PlayAudioOneShotFile(clipEvent.Sound);
        if (clipEvent.Quakes) Battle.Instance.ShakeCamera();
        if (clipEvent.Throws == "") return;
        var target = autoController.aiBase?.eController is { isDead: false } enemy ? enemy.positionX : positionX + (flipChar ? -AheadDistance : AheadDistance);
        SmartPool.Instance.Spawn(clipEvent.Throws, at).Get<PetStrike>()!.Launch(this, new(target, Battle.Instance.groundY));
    }
}

/// <summary>A projectile of a companion, or a strike from the sky. At its target it hits all enemies nearby.</summary>
public sealed class PetStrike : Component
{
    const float HitSeconds = 0.1f, HitStopSeconds = 0.04f;

    /// <summary>Seconds of its flight, and height of the arc.</summary>
    public float flight, height;
    /// <summary>Visible only during the flight.</summary>
    public SceneObject? look;
    public string trail = "", effect = "", sound = "";
    public bool quakes;
    public HitArea hitArea = null!;

    Vector2 from, to;
    EffectPlay trailEffect;
    float age;
    bool hasArrived;

    public void Launch(PetController pet, Vector2 target)
    {
        hitArea.Object.Get<DamageController>()!.characterController = pet;
        from = Object.WorldPosition;
        to = target;
        age = 0;
        hasArrived = false;
        look?.Show();
        if (trail != "") trailEffect = Effects.Show(trail, default, on: Object);
        if (flight <= 0) Strike();
        else Fly();
    }

    protected override void OnUpdate()
    {
        age += Time.Delta;
        if (hasArrived)
        {
            if (age >= HitSeconds) SmartPool.Instance.Despawn(Object);
        }
        else if (age >= flight) Strike();
        else Fly();
    }

    void Fly()
    {
        Object.WorldPosition = At(age / flight);
        var way = At(age / flight + 0.02f) - Object.WorldPosition;
        Object.Angle = Angles.Of(way);
    }

    Vector2 At(float share) => Vector2.Lerp(from, to, share) + new Vector2(0, 4 * height * share * (1 - share));

    void Strike()
    {
        hasArrived = true;
        age = 0;
        Object.WorldPosition = to;
        Object.Angle = 0;
        look?.Hide();
        trailEffect.Stop();
        Effects.Show(effect, to);
        if (sound != "") Stage.Service<Sound>().PlayOnce(sound, to);
        if (quakes) Battle.Instance.ShakeCamera();
        hitArea.Launch(HitStopSeconds, 1);
        hitArea.Object.Show();
    }

    protected override void OnDisable()
    {
        trailEffect.Stop();
        hitArea.Object.Hide();
    }
}

using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Effects of a weapon besides its projectiles: flashes, smoke, impacts and explosions. They can have hit areas. When the effect is over, the object
/// returns to its pool.</summary>
public abstract class WeaponEffectController : Component
{
    protected SoundController? controlSound;
    EffectHitArea[] hitAreas = [];
    EffectPlay play;
    SceneObject? followedPlace;
    float age;
    bool isPlaying;

    /// <summary>Shortest duration in seconds: some areas hit later than their flash is visible.</summary>
    const float MinSeconds = 0.3f;

    public abstract void PlayExplodeBullet();
    public abstract void PlayExplodeBulletLanding();

    /// <summary>Sets the attacker for the hits of its areas.</summary>
    public virtual void SetController(BaseCharacterController controller)
    {
        foreach (var box in hitAreas) box.SetController(controller);
    }

    protected override void OnCreate()
    {
        controlSound = Get<SoundController>();
        hitAreas = [.. MakeHitAreas()];
    }

    protected virtual IEnumerable<EffectHitArea> MakeHitAreas() => [];

    protected override void OnEnable()
    {
        foreach (var box in hitAreas) box.Close();            // they may still be open from the last use
        isPlaying = false;
    }

    protected override void OnDisable()
    {
        followedPlace = null;
        play.Stop();
        FinishAllSound();
    }

    /// <summary>Lets the effect follow a moving place, such as the muzzle.</summary>
    public void FollowPlace(SceneObject place) => followedPlace = place;

    /// <summary>Plays an effect in place of the current one.</summary>
    protected void Play(string effect, float size = 1)
    {
        play.Stop();
        play = Effects.Show(effect, default, Object.Angle, Object.IsFlipped, size, Object);
        isPlaying = true;
        age = 0;
    }

    /// <summary>Lets a continuous effect fade out.</summary>
    protected void Fade() => play.Stop();

    protected override void OnUpdate()
    {
        if (followedPlace) Object.WorldPosition = followedPlace.WorldPosition;
        foreach (var box in hitAreas) box.Advance(Time.Delta);
        if (!isPlaying || (age += Time.Delta) < MinSeconds || play.IsShown) return;
        isPlaying = false;
        EndAnimation();
    }

    protected virtual void EndAnimation() => FinishedMove();

    public void FinishedMove() => SmartPool.Instance.Despawn(Object);

    protected void CloseHitAreas()
    {
        foreach (var box in hitAreas) box.Close();
    }

    /// <summary>Puts the effect upright on the ground.</summary>
    protected void PlaceOnGround(float above)
    {
        Object.WorldPosition = new Vector2(Object.WorldPosition.X, Battle.Instance.groundY + above);
        Object.Angle = 0;
    }

    public void PlayAudioFile(string? clip, bool loop)
    {
        if (!controlSound) return;
        if (loop) controlSound.PlayAudioFile(clip, loop: true); else controlSound.PlayAudioOneShotFile(clip);
    }

    public void FinishAllSound() => controlSound?.FinishAllSound();
}

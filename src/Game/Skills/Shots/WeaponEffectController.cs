using System.Numerics;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>What is seen of a shot besides the shot: flashes, smoke, impacts, blasts. It can hurt, too. When its effect is over it
/// goes back to its pool.</summary>
public abstract class WeaponEffectController : Component
{
    protected SoundController? controlSound;
    Blast[] boxes = [];
    EffectPlay play;
    SceneObject? held;
    float age;
    bool isPlaying;

    /// <summary>An effect that was begun goes on at least that long: some areas strike later than their flash.</summary>
    const float Least = 0.3f;

    public abstract void PlayExplodeBullet();
    public abstract void PlayExplodeBulletLanding();

    /// <summary>In whose name it hurts.</summary>
    public virtual void SetController(BaseCharacterController controller)
    {
        foreach (var box in boxes) box.SetController(controller);
    }

    protected override void OnCreate()
    {
        controlSound = Get<SoundController>();
        boxes = [.. MakeBoxes()];
    }

    protected virtual IEnumerable<Blast> MakeBoxes() => [];

    protected override void OnEnable()
    {
        foreach (var box in boxes) box.Close();            // whoever had it last may have left them open
        isPlaying = false;
    }

    protected override void OnDisable()
    {
        held = null;
        play.Stop();
        FinishAllSound();
    }

    /// <summary>It stays at a place that moves: a muzzle.</summary>
    public void Hold(SceneObject place) => held = place;

    /// <summary>Shows an effect in place of what was seen before.</summary>
    protected void Play(string effect, float size = 1)
    {
        play.Stop();
        play = Effects.Show(effect, default, Object.Angle, Object.IsFlipped, size, Object);
        (isPlaying, age) = (true, 0);
    }

    /// <summary>What goes on by itself throws no more, and then it is over.</summary>
    protected void Fade() => play.Stop();

    protected override void OnUpdate()
    {
        if (held) Object.WorldPosition = held.WorldPosition;
        foreach (var box in boxes) box.Advance(Time.Delta);
        if (!isPlaying || (age += Time.Delta) < Least || play.IsShown) return;
        isPlaying = false;
        EndAnimation();
    }

    protected virtual void EndAnimation() => FinishedMove();

    public void FinishedMove() => SmartPool.Instance.Despawn(Object);

    protected void Closes()
    {
        foreach (var box in boxes) box.Close();
    }

    /// <summary>Stands on the ground, whatever it was.</summary>
    protected void PutDown(float above) => (Object.WorldPosition, Object.Angle) = (new Vector2(Object.WorldPosition.X, Battle.Instance.groundY + above), 0);

    public void PlayAudioFile(string? clip, bool loop)
    {
        if (!controlSound) return;
        if (loop) controlSound.PlayAudioFile(clip, true); else controlSound.PlayAudioOneShotFile(clip);
    }

    public void FinishAllSound() => controlSound?.FinishAllSound();
}

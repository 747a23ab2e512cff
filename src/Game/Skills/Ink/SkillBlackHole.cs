/*
 * Runs an inkwell whose whole course follows from its age. Init takes the damage and timings and
 * resets what an earlier use left, since the object comes from a pool. Each OnLateUpdate then
 * advances the age, scales the well and pulls whatever is near along the X axis. Shut ends the
 * swirl and the hum once the duration is over, and OnDisable stops them too if the object goes
 * earlier.
 */
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>An inkwell in the ground that pulls in enemies and coins, and hurts the enemies.</summary>
public sealed class SkillBlackHole : InkField
{
    const float OpenSeconds = 0.5f, CloseSeconds = 1, CoinReach = 10, Near = 0.08f;

    /// <summary>Its visible part.</summary>
    public SceneObject well = null!;
    /// <summary>Whether it pulls at the moment.</summary>
    public bool isPlaying;

    bool isOpen;
    float speedPull, age, duration;
    EffectPlay swirl;
    Voice? hum;

    public override void Init(BaseCharacterController characterController)
    {
        var hole = ObjectDataManager.Instance.statsSkillBlackHole;
        // The time passed here includes CloseSeconds, so it ends just when the scale in
        // OnLateUpdate has come down to 0.
        var mage = Begin(characterController, hole.duration + CloseSeconds, hole.timeCoolDownGiveDamage);
        SetDamage(mage.mageSkillController.damageSkillBlackHole.MagicDamage);
        speedPull = hole.speedPull;
        duration = hole.duration;
        age = 0;
        isPlaying = false;
        isOpen = true;
        well.Scale = default;
        swirl = Effects.Show(mage.EffectForCostume("inkwell_murex"), default, on: Object);
        Stage.Service<Sound>().Play("inkwell", at: Object.WorldPosition);
        hum = Stage.Service<Sound>().Play("black_hole_loop", at: Object.WorldPosition, loop: true, owner: this);
    }

    /// <summary>
    /// Her death stops the damage but not the pull, which doesn't ask for it.
    /// </summary>
    protected override bool CanDoDamage => !characterController.isDead;

    protected override void OnDisable()
    {
        isPlaying = false;
        swirl.Stop();
        hum?.Stop();
        base.OnDisable();
    }

    protected override void OnLateUpdate()
    {
        age += Time.Delta;
        // There is no upper limit, so the well still pulls while it closes.
        isPlaying = age > OpenSeconds;
        if (age > duration && isOpen) Shut();
        // The first factor opens the well within 0.5 seconds, swinging a little past full size.
        // The second closes it: with a duration of 5 it stays 1 until 5.6, is 0.5 at 5.8 and 0 at
        // 6.
        float open = Ease.OutBack.At(MathF.Min(1, age / OpenSeconds)) * Math.Clamp((duration + CloseSeconds - age) / 0.4f, 0, 1);
        well.Scale = new(open * (1 + 0.04f * MathF.Sin(age * 9)), open);
        if (isPlaying) Pull();
    }

    void Shut()
    {
        isOpen = false;
        swirl.Stop();
        hum?.Stop();
        Stage.Service<Sound>().PlayOnce("black_hole_end", Object.WorldPosition);
    }

    /// <summary>Moves enemies and coins towards the centre. A boss, or a character that can't be hurt, stops the pull on all that are listed after it, and on
    /// the coins.</summary>
    void Pull()
    {
        float step = speedPull * Time.Delta;
        foreach (var character in enemies)
        {
            if (character.IsHuge || !character.CanHurt) return;
            PullObject(character.Object, step);
        }
        foreach (var coin in Battle.Instance.listCoinInGame)
            if (MathF.Abs(coin.WorldPosition.X - Object.WorldPosition.X) < CoinReach) PullObject(coin, step);
    }

    void PullObject(SceneObject thing, float step)
    {
        float way = Object.WorldPosition.X - thing.WorldPosition.X;
        // The step is cut to the distance left, so nothing is carried past the centre. Within Near
        // a thing rests, which keeps it from trembling: with a step of 0.05, one at 0.09 moves to
        // 0.04 and stays there.
        if (MathF.Abs(way) > Near) thing.X += MathF.Sign(way) * MathF.Min(step, MathF.Abs(way));
    }
}

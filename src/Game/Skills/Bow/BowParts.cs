/*
 * Registers factories for the bow's three kinds of arrow, the multi-shot launcher and the shared
 * effect under constant names, by which the templates also refer to each other.
 */
using Krelo.Engine;

namespace Krelo.Skills;

/// <summary>Registers the templates of Woad's projectiles and their effects.</summary>
public static class BowParts
{
    public const string Arrow = "Shot/Arrow", ChargedArrow = "Shot/FarArrow", MultiShotArrow = "Shot/Seventh", MultiShot = "Shot/SevenStrings", Effect = "Shot/BowEffect";

    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        templates.Register(Arrow, () => ShotTemplates.Shot<NormalBulletMovement>("props/long-arrow", new(0.75f, 0.24f), 22, 0.7f, "arrow_trail",
            arrow => arrow.effectController = Effect));
        templates.Register(ChargedArrow, () => ShotTemplates.Shot<ChargeShotMovement>("props/far-arrow", new(1.5f, 0.8f), 27, 0.9f, "far_trail_woad",
            arrow =>
            {
                arrow.effectController = Effect;
                arrow.Push = 1.6f;
                arrow.Freeze = 0.07f;
            }));
        // MultiShotController.ShootNormal expects a MultiShotMovement on the object that it
        // spawns, so this template has to be built with that type.
        templates.Register(MultiShotArrow, () => ShotTemplates.Shot<MultiShotMovement>("props/long-arrow", new(0.8f, 0.3f), 20, 0.8f, "arrow_trail",
            arrow => { arrow.effectController = Effect; arrow.Push = 0.8f; }));
        // The launcher gets just the name of its arrow, and spawns a new one by it for each shot.
        templates.Register<MultiShotController>(MultiShot, seven => seven.bulletNormal = MultiShotArrow);
        templates.Register(Effect, ShotTemplates.Effect<ArrowEffectController>);
    }
}

/*
 * Fills the stage's template registry with the effects and charms that characters show, each under
 * a path that serves as its key. Simple effects are one component with a few settings, while the
 * two charms are built by functions that return a small tree of objects. A path or child that
 * changes here must still match the code that asks for it.
 */
using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>Registers the templates of visual effects on characters.</summary>
public static class CombatParts
{
    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        templates.Register<CharmSign>(CharmSign.Path);
        RegisterCharms(templates);
        templates.Register<EffectSource>("Effect/Stun", e => e.Name = "stun");
        templates.Register<WrongWaySign>("Effect/WrongWay");
        // Buffs place these effects one unit above the ground, but the auras start at the feet.
        foreach (var (name, effect) in ((string, string)[])[("Attack", "aura_vermilion"), ("Defend", "aura_indigo"), ("Spike", "static"), ("Poison", "poison")])
            templates.Register<EffectSource>("Effect/" + name, e => { e.Name = effect; e.Offset = new(0, -1); });
    }

    /// <summary>The charms that are visible on their wearer: a drum on the back, and the lid of a kettle.</summary>
    static void RegisterCharms(Templates templates)
    {
        templates.Register("Accessory/Special/Dong Son Drums", () =>
        {
            var thing = new SceneObject("drum");
            new SceneObject("look", thing) { Position = new(-0.42f, 1.15f), Scale = new(0.42f) }.Add<Prop>(p =>
            {
                p.Drawing = "items/charms/festival-drum";
                // One step below the heroes, so that the drum on the back is drawn behind its
                // wearer.
                p.Order = DrawLayers.Heroes - 1;
                p.IsCentred = true;
            });
            // The area is separate from the drawing because it needs the attack layer and tag. On
            // that layer it passes through pickups and other attacks.
            var area = new SceneObject("beat", thing) { Layer = CollisionLayers.Attacks, Tag = PlayerController.TagPlayerAttack };
            area.Hide();
            area.Add<BoxShape>(s =>
            {
                s.IsTrigger = true;
                s.Size = new(6, 3);
                // Half the height, so the box stands on the object's origin: 1.5 - 3 / 2 = 0.
                // Change both together.
                s.Offset = new(0, 1.5f);
            });
            var beat = area.Add<DongSonDamageController>();
            // Added last because the drum needs the damage component of its own area, which must
            // exist by then.
            thing.Add<DongSonDrum>(d => d._damage = beat);
            return thing;
        });
        templates.Register("Accessory/Special/Arvilas Protection", () =>
        {
            var thing = new SceneObject("lid");
            new SceneObject("look", thing) { Position = new(0.55f, 1.05f), Scale = new(0.8f) }.Add<Prop>(p =>
            {
                p.Drawing = "items/charms/kettle-lid";
                p.Order = DrawLayers.Effects - 1;
                p.IsCentred = true;
            });
            return thing;
        });
    }
}

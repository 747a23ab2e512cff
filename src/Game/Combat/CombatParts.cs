using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Combat;

/// <summary>What this folder adds to a game: the heroes, and what shows on fighters.</summary>
public static class CombatParts
{
    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        for (int id = 0; id < HeroTemplates.Count; id++)
        {
            int hero = id;
            templates.Register(HeroTemplates.Path(hero), () => HeroTemplates.Make(hero));
            templates.Register(HeroTemplates.Entrance(hero), () => Entrance(HeroTemplates.NameOf(hero).ToLowerInvariant()));
        }
        SkillParts.Register(stage);
        templates.Register<EffectSource>("Effect/Stun", e => e.Name = "stun");
        // Buffs show them a unit above the ground, these rise from the feet.
        foreach (var (name, effect) in ((string, string)[])[("Attack", "aura_vermilion"), ("Defend", "aura_indigo"), ("Spike", "static"), ("Poison", "poison")])
            templates.Register<EffectSource>("Effect/" + name, e => (e.Name, e.Offset) = (effect, new(0, -1)));
    }

    /// <summary>A stroke of the hero's own pigment marks the place where he will stand.</summary>
    static SceneObject Entrance(string pigment)
    {
        var thing = new SceneObject("entrance");
        thing.Add<EffectSource>(e => e.Name = "swash_" + pigment);
        thing.Add<DestroyObjectInTime>(d => d.time = 1);
        return thing;
    }
}

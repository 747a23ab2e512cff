using Krelo.Engine;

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
        }
        templates.Register<EffectSource>("Effect/Stun", e => e.Name = "stun");
        templates.Register<EffectSource>("Effect/Attack", e => e.Name = "aura_vermilion");
        templates.Register<EffectSource>("Effect/Defend", e => e.Name = "aura_indigo");
        templates.Register<EffectSource>("Effect/Spike", e => e.Name = "aura_gold");
        templates.Register<EffectSource>("Effect/Poison", e => e.Name = "poison");
    }
}

using Krelo.Engine;

namespace Krelo.Combat;

/// <summary>What this folder adds to a game: what shows on fighters.</summary>
public static class CombatParts
{
    public static void Register(Stage stage)
    {
        var templates = stage.Templates;
        templates.Register<EffectSource>("Effect/Stun", e => e.Name = "stun");
        // Buffs show them a unit above the ground, these rise from the feet.
        foreach (var (name, effect) in ((string, string)[])[("Attack", "aura_vermilion"), ("Defend", "aura_indigo"), ("Spike", "static"), ("Poison", "poison")])
            templates.Register<EffectSource>("Effect/" + name, e => (e.Name, e.Offset) = (effect, new(0, -1)));
    }
}

using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Heroes;

/// <summary>Registers the templates of the heroes, of the objects that their skills create, and of their companions.</summary>
public static class HeroParts
{
    public static void Register(Stage stage)
    {
        HeroTemplates.Register(stage, new Madder(), new Gamboge(), new Patina(), new Woad(), new Murex());
        SkillParts.Register(stage);
        GunParts.Register(stage);
        BowParts.Register(stage);
        InkParts.Register(stage);
        PetTemplates.Register(stage);
    }
}

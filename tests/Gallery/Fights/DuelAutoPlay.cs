using Krelo.Combat;

namespace Krelo.Gallery;

/// <summary>Puts the player's hero in a duel under AI control, too.</summary>
static class DuelAutoPlay
{
    /// <summary>Gives the hero the AI of an opponent.</summary>
    public static void EnableAI(PlayerController hero)
    {
        hero.isEnemy = true;
        hero.autoController.AddAI();
        hero.isEnemy = false;
        hero.autoController.SetAutoPlayer(true);
    }
}

using Krelo.Combat;

namespace Krelo.Gallery;

/// <summary>Lets both heroes of a duel be played by the game.</summary>
static class SecondMind
{
    /// <summary>The player's own hero gets the mind of a rival.</summary>
    public static void Wake(PlayerController hero)
    {
        hero.isEnemy = true;
        hero.autoController.AddAI();
        hero.isEnemy = false;
        hero.autoController.SetAutoPlayer(true);
    }
}

using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Shows the player's hero with his costume and equipment.</summary>
static class OwnHero
{
    public static void ShowOwn(this HeroPreview stage)
    {
        var (hero, costume) = SceneManager.Instance.CurrentHero();
        var (weapon, armour) = SceneManager.Instance.HeroGear();
        stage.Show(hero, costume, weapon, armour);
    }
}

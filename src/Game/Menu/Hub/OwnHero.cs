using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The hero who plays, as he looks now.</summary>
static class OwnHero
{
    static int LookOf(DataItemEUEquip piece) => ObjectDataManager.Instance.equipmentCollection.GetDataLevel(piece.level)?.IconId ?? 0;

    public static void ShowOwn(this HeroStage stage)
    {
        if (GameManager.Instance.currentDataPlayer is { } hero) stage.Show(GameManager.Instance.selectedHeroId, hero.activeSkinId, LookOf(hero.itemWeapon), LookOf(hero.itemArmor));
    }

    /// <summary>Puts his clothes on his figure in any picture.</summary>
    public static void DressOwn(this Figure figure)
    {
        if (GameManager.Instance.currentDataPlayer is { } hero) figure.Dress(GameManager.Instance.selectedHeroId, hero.activeSkinId, LookOf(hero.itemWeapon), LookOf(hero.itemArmor));
    }
}

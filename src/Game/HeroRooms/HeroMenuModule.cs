using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>Lights the red dots of the equipment and skill windows in the main menu while an upgrade is affordable in gold.</summary>
sealed class HeroMenuModule : MenuModule
{
    public override void OnMenuOpened() => SkillTree.Instance.Build();

    public override void UpdateDots()
    {
        Menu.SetDot(TypeWindowInMainMenu.Update, EquipmentStat.All.Any(piece => piece.CanUpgradeWithGold) ? -1 : 0);
        Menu.SetDot(TypeWindowInMainMenu.Skill, SkillTree.Instance.ListSkillPlayer.Exists(node => node.CanUpgradeWithGold) ? -1 : 0);
    }
}

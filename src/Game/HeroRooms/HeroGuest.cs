using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The heroes' rooms in the street: a red dot where something can be learned or made better now.</summary>
sealed class HeroGuest : MenuGuest
{
    public override void Enter() => SkillTree.Instance.Build();

    public override void Look()
    {
        Street.Dot(TypeWindowInMainMenu.Update, EquipmentStat.All.Any(piece => piece.CallsForGold) ? -1 : 0);
        Street.Dot(TypeWindowInMainMenu.Skill, SkillTree.Instance.ListSkillPlayer.Exists(node => node.CallsForGold) ? -1 : 0);
    }
}

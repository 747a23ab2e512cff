using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Skills;

/// <summary>The skill tree of the selected hero, as the menus show it.</summary>
public sealed class SkillTree
{
    public static SkillTree Instance => Engine.Stage.Current.Service<SkillTree>();

    /// <summary>All nodes, ordered by index.</summary>
    public List<SkillPlayer> ListSkillPlayer { get; private set; } = [];

    /// <summary>Suggests the next skill to learn among those that the player can pay for: an active one first, more gold last. Null if there is none.</summary>
    public SkillPlayer? NextToLearn(Predicate<SkillPlayer> canPay)
    {
        var open = ListSkillPlayer.FindAll(node => !node.IsEquip && node.CheckIsActive() && canPay(node));
        return open.Find(node => node.SkillBase is SkillActive) ?? open.Find(node => node.SkillBase.TypeName != SkillTypeName.AddGoldDrop)
            ?? open.FirstOrDefault();
    }

    /// <summary>Loads the tree of the selected hero. Called whenever another hero is selected.</summary>
    public void Build()
    {
        ListSkillPlayer = [.. Enumerable.Range(0, UtilityGame.MAX_SKILL).Select(index => new SkillPlayer(index))];
        ListSkillPlayer[0].IsEquip = true;
        if (GameManager.Instance.currentDataPlayer is not { } hero) return;
        foreach (var saved in hero.skillData.ToArray())    // a copy, because setting a level changes the list
            if (saved is { isEquip: true, indexSkill: >= 0 and < UtilityGame.MAX_SKILL })
                ListSkillPlayer[saved.indexSkill].UpdateInfo(saved.isEquip, saved.IsSelectIndex, saved.indexSelectLineSkill, saved.level);
    }
}

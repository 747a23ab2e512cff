using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Skills;

/// <summary>Unlearning a skill: when it is possible, its price and the refund.</summary>
public static class SkillReset
{
    /// <summary>Share of the gold paid for the skill that the player gets back.</summary>
    const float RefundShare = 0.8f;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    /// <summary>Whether a skill can be unlearned: only the learned one that is furthest in the tree, and only if it has a level.</summary>
    public static bool IsPossible(int skill) =>
        Hub.currentDataPlayer?.skillData.Where(known => known.isEquip).MaxBy(known => known.indexSkill) is { level: > 0 } last && last.indexSkill == skill;

    /// <summary>Price in souls: 2, and 3 more for each level of the skill (src/Balance/SkillPlan.cs).</summary>
    public static int PriceOf(SkillPlayer node) => ObjectDataManager.Instance.GetTier(node.SkillIndex, node.Lv).resetPrice;

    public static int RefundOf(int skill) => (int)(Hub.GetGoldRefundForSkill(skill) * RefundShare);

    public static bool CanPay(SkillPlayer node) => Wallet.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, PriceOf(node));

    /// <summary>Unlearns the skill, and pays its price and refund, in one step. Returns the refunded gold, or null if it wasn't possible.</summary>
    public static int? Reset(SkillPlayer node)
    {
        int skill = node.SkillIndex;
        if (!IsPossible(skill) || !CanPay(node)) return null;
        var record = Hub.currentDataPlayer!;
        int refund = RefundOf(skill), price = PriceOf(node);
        record.skillData.RemoveAll(known => known.indexSkill == skill);
        foreach (int before in node.Data.preConnectSkillIndex)
        {
            if (record.skillData.Find(known => known.indexSkill == before) is not { } parent)
                continue;
            parent.isSelectIndex = false;
            parent.indexSelectLineSkill = 0;
            if (!parent.isEquip) record.skillData.Remove(parent);
        }
        Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, refund, save: false);
        Wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, price, save: false);
        Hub.SaveDataToLocal();
        return refund;
    }
}

using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.HeroRooms;

/// <summary>The skill window: learns and raises skills for gold or souls, and resets the last learned skill.</summary>
public sealed class ControlUISKillUpPlayer : GrowthPanel
{
    const int Gold = (int)TypeResourcesValue.Gold, Soul = (int)TypeResourcesValue.Soul;

    SkillTreeView view = null!;

    public int selectedSkillIndex { get; private set; }

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static List<SkillPlayer> Nodes => SkillTree.Instance.ListSkillPlayer;
    SkillPlayer Node => Nodes[selectedSkillIndex];

    protected override void OnCreate()
    {
        view = Object.Add<SkillTreeView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.Picked += index => SetInfoSelectedSkill(index, performs: true);
        view.RaiseForGold.Clicked += () => CheckUpgradeSkill(Gold);
        view.RaiseForSoul.Clicked += () => CheckUpgradeSkill(Soul);
        view.Reset.Clicked += ClickResetSkill;
        base.OnCreate();
    }

    /// <summary>Selects the next skill that can be learned, unless the player comes back from another window.</summary>
    public override void Open()
    {
        if (!IsOpened && !IsReopening)
        {
            SkillTree.Instance.Build();
            selectedSkillIndex = SkillTree.Instance.NextToLearn(node => node.CanUpdate())?.SkillIndex ?? 0;
        }
        base.Open();
    }

    // ---- displayed content

    protected override void Fill()
    {
        SkillTree.Instance.Build();
        var slot = Hub.GetCurrDataPlayerCreated();
        var gear = HeroUi.GearOf(slot);
        view.ShowHero(slot.idPlayer, HeroUi.CostumeOf(slot), HeroUi.LookOf(gear[0]), HeroUi.LookOf(gear[1]), "",
            [.. Nodes.Select(node => node.Data.skillId)]);
        foreach (var node in Nodes)
        {
            bool isActive = node.CheckIsActive();
            view.ShowSkill(node.SkillIndex, node.SkillBase.Name, node.Lv, isActive, isActive && node.CanUpdate());
            foreach (int next in node.Data.connectSkillIndex)
                view.ShowLink(node.SkillIndex, next, node.IsEquip && Nodes[next].IsEquip && node.IsSelectIndex && node.IndexSelectLineSkill == next);
        }
        SetInfoSelectedSkill(selectedSkillIndex);
    }

    /// <param name="performs">Whether the hero demonstrates the skill.</param>
    public void SetInfoSelectedSkill(int skillIndex, bool performs = false)
    {
        selectedSkillIndex = skillIndex;
        var node = Node;
        bool isDone = node.Lv >= UtilityGame.MAX_SKILL_LEVEL;
        string? whyNot = WhyNot(node);
        view.Choose(skillIndex, node.SkillBase.Name, node.GetDescription(), node.Lv, whyNot, performs ? node.SkillBase.TypeName.ToString() : "");
        view.ShowPrices(isDone ? null : Cost(TypeResourcesValue.Gold, node.GoldUpgrade), isDone ? null : Cost(TypeResourcesValue.Soul, node.SoulUpgrade),
            whyNot != null, CanResetSkill(skillIndex));

        Price? Cost(TypeResourcesValue coin, int amount) =>
            amount > 0 ? Price.In(coin, amount, whyNot != null || Wallet.CheckResource(TypeResources.Resources, (int)coin, amount)) : null;
    }

    /// <summary>Why the next level can't be learned yet; null if it can.</summary>
    static string? WhyNot(SkillPlayer node)
    {
        if (node.Lv >= UtilityGame.MAX_SKILL_LEVEL) return Text("string_max_level");
        bool isActive = node.CheckIsActive();
        if (!isActive && IsBranchClosed(node)) return Text("skill_way_closed");
        if (node.GetDataSkillCurrentLevel() is { } row && Hub.HeroLv.UILevel < row.nextlv)
            return UtilityGame.Format(Text("string_need_level_to_upgrade"), row.nextlv);
        return isActive ? null : Text("skill_too_far");
    }

    /// <summary>The skill lies on a branch that the player closed by choosing another one at a fork.</summary>
    static bool IsBranchClosed(SkillPlayer node) => node.Data.preConnectSkillIndex is { Length: > 0 } before && before.All(index => Nodes[index] is var fork
        && (fork.IsEquip ? fork.IsSelectIndex && fork.IndexSelectLineSkill != node.SkillIndex : IsBranchClosed(fork)));

    // ---- learning

    /// <summary>Buys the next level of the selected skill, after asking where the choice is costly or final.</summary>
    /// <param name="id">Currency: gold or souls, as <see cref="TypeResourcesValue"/>.</param>
    public void CheckUpgradeSkill(int id)
    {
        var node = Node;
        if (WhyNot(node) != null) return;
        int price = node.GetPriceUpgrade(TypeResources.Resources, id);
        if (!node.CheckResourceUpdate(TypeResources.Resources, id)) PopupManager.Instance.OfferMissing((TypeResourcesValue)id, price);
        else if (IsFirstBranch(node)) PopupManager.Instance.OpenNotification(
            UtilityGame.Format(UtilityGame.NotificationChooseSkillBranch, string.Join(", ", ClosedBy(node).Select(lost => lost.SkillBase.Name))), () =>
        {
            Stage.Service<Settings>().SetInt(UtilityGame.FirstBranchPoint, UtilityGame.TRUE);
            CheckUpgradeSkill(id);
        }, isYesNo: true);
        else ExpensivePurchase.Confirm(new(TypeResources.Resources, id, price), node.SkillBase.Name, () => Raise(node, id, price));
    }

    /// <summary>The player is about to choose a branch for the first time ever, and has to confirm that this closes the other one.</summary>
    bool IsFirstBranch(SkillPlayer node) => node.Lv == 0 && Stage.Service<Settings>().GetInt(UtilityGame.FirstBranchPoint) != UtilityGame.TRUE
        && node.Data.preConnectSkillIndex.Any(before => Nodes[before].Data.connectSkillIndex.Length > 1);

    /// <summary>Skills that become unreachable once this skill is learned.</summary>
    static List<SkillPlayer> ClosedBy(SkillPlayer node)
    {
        var lost = new List<SkillPlayer>();
        foreach (var other in Nodes)
            if (other != node && other.Data.preConnectSkillIndex is { Length: > 0 } before
                && before.All(index => lost.Contains(Nodes[index]) || node.Data.preConnectSkillIndex.Contains(index))) lost.Add(other);
        return lost;
    }

    /// <summary>Pays, raises the skill, and saves both in one step, so that a crash can't leave one without the other.</summary>
    void Raise(SkillPlayer node, int id, int price)
    {
        Wallet.SubResource(TypeResources.Resources, id, price, save: false);
        node.Level.IncreaseCurrentLevel();
        Hub.SaveDataToLocal();
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventUpgradeSkill, node.Data.name, node.LevelNext,
            id == Gold ? "Gold" : "Soul");
        Stage.Service<Sound>().PlayOnce("skill_up");
        Refresh();
        view.Preview.PlaySkill(node.SkillBase.TypeName.ToString());
    }

    // ---- resetting

    public bool CanResetSkill(int id) => SkillReset.IsPossible(id);

    public void ClickResetSkill()
    {
        int price = SkillReset.PriceOf(Node), id = selectedSkillIndex;
        if (!SkillReset.CanPay(Node)) PopupManager.Instance.OfferMissing(TypeResourcesValue.Soul, price);
        else
            PopupManager.Instance.OpenNotification($"{Node.SkillBase.Name}\n"
                + UtilityGame.Format(UtilityGame.NotificationRemoveSkill, Text("soul_symbol"), UtilityGame.ConvertKMT(price)),
                () => ResetSkill(id), isYesNo: true);
    }

    public void ResetSkill(int id)
    {
        var node = Nodes[id];
        int level = node.Lv;
        if (SkillReset.Reset(node) is not { } refund) return;
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventResetSkill, node.Data.name, level, "Soul");
        PopupManager.Instance.OpenNotification(UtilityGame.Format(UtilityGame.NotificationRemoveSkillSuccess, UtilityGame.ConvertKMT(refund),
            Text("gold_symbol")));
        Refresh();
    }
}

using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Popup in the main menu that announces a new premium tier.</summary>
public sealed class NewTierPopup : SharedPopup
{
    const int MaxBenefits = 4;

    NewTierView view = null!;

    protected internal override void Build()
    {
        view = Object.Add<NewTierView>(v => v.Build());
        view.Thanks.Clicked += Back;
        view.More.Clicked += () =>
        {
            Back();
            PanelController.Instance?.OpenPopupAndKeepParent(TypeWindowInMainMenu.PremiumUser);
        };
    }

    /// <summary>Shows the popup. Returns false outside the main menu, and while another popup or a reward is open.</summary>
    public static bool TryShow(TypePremiumUser tier)
    {
        if (!PopupManager.Instance.IsAllPopupClose || PanelController.Instance is null or { IsReceiving: true })
            return false;
        PopupManager.Instance.Popup<NewTierPopup>().Show(tier);
        return true;
    }

    void Show(TypePremiumUser tier)
    {
        var before = tier == TypePremiumUser.Gold ? [] : MembershipBenefits.Of(tier - 1);
        view.Show(MembershipBenefits.Picture(tier), UtilityGame.GetLocalizeMember(tier), Text(Profile.GameManager.AnnouncementKey(tier)!),
            [.. MembershipBenefits.Of(tier).Except(before).Take(MaxBenefits)]);
        Manager.Open(this);
    }
}

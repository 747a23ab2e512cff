/*
 * Shows the news and offers a reward for looking at the page of another game.
 * OpenPartnerInstallLink notes that the page was opened, which enables the claim button;
 * ClaimPartnerInstall then marks the reward as paid in the settings and adds it. CheckHideButon
 * derives the offer and the button from these two facts, so it must run after either changes.
 */
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>The news of the current version. Opening the page of the advertised game is rewarded once.</summary>
public sealed class ControlUINewFeed : AnimatorPanel
{
    public const int gem = 50, valueRewarded = 2;

    NewsView view = null!;
    /// <summary>True when the page was opened in this visit of the menu.</summary>
    bool hasOpenedPage;

    Settings Settings => Stage.Service<Settings>();
    bool IsRewarded => Settings.GetInt(UtilityGame.KeyRewardInstallPartner) == valueRewarded;

    protected override void OnCreate()
    {
        view = Object.Add<NewsView>(v => v.Build());
        view.Window.BackButton.Clicked += Close;
        view.OpenPage.Clicked += OpenPartnerInstallLink;
        view.Claim.Clicked += ClaimPartnerInstall;
        view.OpenPage.Object.Show(Links.IsPage(Page));
    }

    static string Page => RemoteConfig.Instance.GetStringValue("page_other_game");
    static void LogEvent(string what) => AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventOtherClick, what);

    public override void OpenPanelOnly()
    {
        // The key contains the version, so each version has its own mark.
        Settings.SetInt(UtilityGame.NewVersion + UtilityGame.GetVersion(), UtilityGame.TRUE);
        SceneMainMenu.controls?.controlsUI.Entries.SetDot(windowType, 0);
        view.Show(UtilityGame.GetVersion(), ControlUIMainMenu.Land);
        CheckHideButon();
        base.OpenPanelOnly();
    }

    void CheckHideButon()
    {
        // An amount of 0 stands for no offer: the reward was paid, or there is no page to open.
        view.ShowOffer(IsRewarded || !Links.IsPage(Page) ? 0 : gem);
        (view.Claim.IsDisabled, view.Claim.DisabledReason) = (!hasOpenedPage, Localize.GetLocalizedString("look_first"));
    }

    void OpenPartnerInstallLink()
    {
        // A later attempt that fails doesn't take back an earlier success, and the page is still
        // opened each time.
        hasOpenedPage |= Stage.Service<Links>().Open(Page);
        LogEvent("InstallPartner");
        CheckHideButon();
    }

    void ClaimPartnerInstall()
    {
        LogEvent("ClaimInstall");
        if (IsRewarded || !hasOpenedPage) return;
        // Marked before the reward is added, so that a repeated claim ends at the check above.
        Settings.SetInt(UtilityGame.KeyRewardInstallPartner, valueRewarded);
        ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, gem, save: true);
        PopupManager.Instance.OpenNotification(UtilityGame.AmountWithIcon(TypeResourcesValue.Soul, gem));
        CheckHideButon();
        LogEvent("ClaimInstallSuccess");
    }
}

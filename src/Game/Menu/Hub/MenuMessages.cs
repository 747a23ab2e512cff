/*
 * Checks at the start of the main menu what the player still has to be told, and opens a popup or
 * sets red dots for it. Flags in GameManager and a number per version in Settings carry this state
 * from one visit to the next. The news and the skill message wait for NewsDelay, while the gold
 * message answers an event or a direct call.
 */
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Messages that open by themselves in the main menu: news of a version, refunded skills, too little gold.</summary>
public sealed class MenuMessages : Component
{
    const float NewsDelay = 1.2f;

    MenuEntries entries = null!;

    static GameManager Hub => GameManager.Instance;
    static PanelController? Panels => PanelController.Instance;

    /// <summary>
    /// A payload that isn't an Action becomes null, so declining then calls nothing.
    /// </summary>
    protected override void OnCreate() => this.RegisterListener(EventID.SuggestBuyGold, (_, callback) => OpenPopupNotiNotEnoughGold(callback as Action));

    protected override void OnStart()
    {
        entries = Get<ControlUIMainMenu>()!.Entries;
        TryShowNewFeed();
        TryShowNotiFirstGame();
        if (Hub.isResetSkill) this.StartDelayMethod(NewsDelay, UpdateInfoSkillInvalid);
    }

    /// <summary>Opens the news once for each version. New players don't see them.</summary>
    void TryShowNewFeed()
    {
        var key = UtilityGame.NewVersion + UtilityGame.GetVersion();
        var settings = Stage.Service<Settings>();
        UtilityGame.IsClickNewFeed = true;
        // Before the first stage is won, this version counts as read, so the next line returns and
        // only a later version brings news.
        if (!MapLevelManager.Instance.IsCompletedStage(TypeLevelMap.Normal, 0, 0)) settings.SetInt(key, UtilityGame.TRUE);
        if (settings.GetInt(key) == UtilityGame.TRUE) return;
        UtilityGame.IsClickNewFeed = false;
        entries.SetDot(TypeWindowInMainMenu.NewFeed, -1);
        this.StartDelayMethod(NewsDelay, () =>
        {
            // Checked after the delay, because another window may have opened meanwhile; then just
            // the red dot points to the news.
            if (!entries.CanOpenAutomatically) return;
            entries.MarkWindowOpened();
            Panels?.OpenPopupAndCloseParent(TypeWindowInMainMenu.NewFeed);
        });
    }

    void TryShowNotiFirstGame()
    {
        if (!Hub.isFirstGame || Hub.isFirstNoti) return;
        Hub.isFirstNoti = true;
        entries.DotUntilSeen(TypeWindowInMainMenu.Facebook);
        entries.DotUntilSeen(TypeWindowInMainMenu.Costume);
    }

    /// <summary>Tells the player that his skills were reset. Their gold is refunded already.</summary>
    void UpdateInfoSkillInvalid()
    {
        // If the notification doesn't open, both values stay and the next start of the menu tries
        // again.
        if (!PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("notification_sorry_branch"),
            actionClose: () => Panels?.OpenPopupAndKeepParent(TypeWindowInMainMenu.Skill))) return;
        Hub.isResetSkill = false;
        Hub.goldRefund = 0;
    }

    /// <param name="no">Called when the player declines.</param>
    public void OpenPopupNotiNotEnoughGold(Action? no)
    {
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
        Hub.isNeedWatchAds = true;
        // ClickNo is set only once this notification has opened, so that a refused one leaves the
        // callback of another untouched.
        if (PopupManager.Instance.OpenNotification(Localize.GetLocalizedString("more_gold"),
            $"{Localize.GetLocalizedString("gold_runs_out")} {UtilityGame.GoldSymbol}",
            () => IShopWindow.Open(TypeTabShop.Package, isCloseParent: true), isYesNo: true)) PopupManager.Instance.controlNotification.ClickNo = no;
    }
}

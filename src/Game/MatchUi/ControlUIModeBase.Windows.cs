using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The windows over the match. Each is created when it is first needed.</summary>
public abstract partial class ControlUIModeBase
{
    ControlUILoading? loading;
    PauseDialog? setting;

    public ControlUILoading controlUILoading => loading ??= new SceneObject("loading", Object).Add<ControlUILoading>();
    public PauseDialog dialogSetting => setting ??= new SceneObject("pause", Object).Add<PauseDialog>(p => p.Build());

    // ---- end of the match

    ControlUIWinLose? winLose;
    ControlUIContinue? offer;
    ControlUIBonus? bonus;
    TrialDialog? trial;

    public ControlUIWinLose controlUIWinLose => winLose ??= BuildWinLose(new("result", Object));
    public ControlUIContinue controlUIContinue => offer ??= new SceneObject("revive", Object).Add<ControlUIContinue>(c =>
    {
        c.Build();
        c.Answered += OnRevived;
    });
    public ControlUIBonus controlUIBonus => bonus ??= new SceneObject("gift", Object).Add<ControlUIBonus>(b =>
    {
        b.Build();
        b.Claimed += OnGiftTaken;
    });
    /// <summary>The result window; after a trial, the window that offers the hero for sale.</summary>
    public Window dialogWinLose =>
        Match is ManagerHeroTryingMode ? (trial ??= new SceneObject("trial", Object).Add<TrialDialog>(t => t.Build())).Window : controlUIWinLose.Window;

    protected abstract ControlUIWinLose BuildWinLose(SceneObject place);

    public virtual void SetValueWinLose(DataWinLose data)
    {
        controlUIWinLose.UpdateUI(data);
        DisableAutoMode();
    }

    public void OpenWinLoseDialog()
    {
        if (!Open(dialogWinLose)) return;
        Tween.Fade(pieces, 0, 0.15f);                      // the HUD is hidden behind the result
        if (trial != null) trial.Show(Match!.dataHero.h);
        else
        {
            bool isWon = controlUIWinLose.wing.state == WingWinLose.State.Win;
            controlUIWinLose.Show(isWon ? lastEnemy : Match?.mController.lastAttacker?.skeletonAnimation.Name ?? lastEnemy);
            if (Match is { } match) match.mController.skeletonAnimation.Tint = Colour.Clear;       // the result window shows him instead
        }
        AnalyticManager.Instance.LogEventUserBehaviour("OpenWinLoseDialog", true);
    }

    /// <summary>True while another window is open over the result, such as the gift.</summary>
    public bool IsResultCovered => Stage.Service<WidgetInput>().FrontWindow is { } front && front != winLose?.Window;

    public void CloseWinLoseDialog()
    {
        Close(trial?.Window);
        Close(winLose?.Window);
    }

    public bool OpenContinue(string note, bool byGem, bool byVideo, int gem)
    {
        if (!byGem && !byVideo) return false;
        // the HUD stays visible, so that the player sees how far he has come
        controlUIContinue.Open();
        controlUIContinue.Init(note, byGem, byVideo, gem);
        return true;
    }

    public void OpenBonus(List<ItemRangeAndRate> prizes)
    {
        controlUIBonus.Open();
        controlUIBonus.Init(prizes);
    }

    void OnRevived()
    {
        if (Match is not { isFinishGame: false }) return;  // the player couldn't pay
        ShowPurse();                                       // the revival has cost souls
        Tween.Punch(autoIcons.Object, 0.3f, 0.5f).Delay(1);                        // it was switched off
    }

    void OnGiftTaken()
    {
        if (Match is { } match) match.isClaimGift = true;
        winLose?.GiftTaken();
    }

    /// <summary>Handles the back key after the end of the match: closes the front window and declines its offer.</summary>
    public virtual bool BackAtEnd()
    {
        if (stronger is { IsOpened: true }) stronger.Close();
        else if (bonus is { IsOpened: true }) bonus.OnClickClose();
        else if (offer is { IsOpened: true })
        {
            if (!offer.IsAppearing) offer.OnClickCancel();         // the key was meant for the pause
        }
        else return winLose is { IsAppearing: true };         // the result can't be left before its window is open
        return true;
    }

    // ---- advice, new heroes, tutorial

    NoteDialog? tutorialEnd;

    ControlUIStronger? stronger;

    public void OpenStronger()
    {
        stronger ??= new SceneObject("stronger", Object).Add<ControlUIStronger>(s => s.Closed += () => winLose?.Object.Show());
        winLose?.Object.Hide();                            // two windows over each other are hard to read
        stronger.Open();
    }

    public void OpenUnlockHero(int heroId) => PopupManager.Instance.Popup<ControlUIUnlockHero>().Init(heroId);

    public NoteDialog dialogFinishTutorialTryHero => tutorialEnd ??= new SceneObject("lesson", Object).Add<NoteDialog>(n =>
    {
        n.Build("lesson_over", "lesson_over_line", "off_we_go");
        n.Ok.Clicked += CloseFinishTutorialTryHero;
    });

    [PublicApi] public void OpenFinishTutorialTryHero()
    {
        if (Open(dialogFinishTutorialTryHero.Window)) SoundManager.Instance.PlayAudioSE(TypeSoundSE.TutorialComplete);
    }

    public void CloseFinishTutorialTryHero() => Close(tutorialEnd?.Window);

    // ---- loading screen and pause

    public void TurnOnLoading() => controlUILoading.TurnOnLoading();

    public void TurnOffLoading() => loading?.TurnOffLoading();

    /// <summary>Opens a window, and locks the controls of the match until it is closed.</summary>
    bool Open(Window window)
    {
        if (window.IsOpen) return false;
        lockMoveTouch.IsOn = false;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        window.Open();
        return true;
    }

    void Close(Window? window)
    {
        if (window is not { IsOpen: true }) return;
        lockMoveTouch.IsOn = true;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        window.Close();
    }

    public void OpenSetting() => Open(dialogSetting.Window);
    public void CloseSetting() => Close(setting?.Window);

    public void BackWindow(ManagerModeBase match)
    {
        if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.CloseNotificationPopUp();
        else if (setting is { Window.IsOpen: true }) match.ResumeGame();
        else match.PauseGame();
    }

    // ---- wind

    float wind;

    protected override void OnUpdate()
    {
        float now = ManagerMapBase.IsNull ? 0 : ManagerMapBase.Instance.mapSpeed;
        if (now == wind) return;
        wind = now;
        if (now == 0) imgWind.Object.Hide();
        else ChangeWind(now < 0);
    }

    [PublicApi] public void ShowWind() => imgWind.Object.Show();
    public void ChangeWind(bool isLeft) => imgWind.Show(isLeft);
}

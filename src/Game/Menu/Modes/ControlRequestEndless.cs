using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Base of the windows that start survival mode and trick mode.</summary>
public abstract class ControlRequestEndless : ControlRequestMapBase, ILocalized
{
    protected ModeRequestView view = null!;
    protected BoxPowerUp boxPowerUp = null!;
    /// <summary>True if an ad was watched for more strength.</summary>
    protected bool isPowerUpVideo;

    protected abstract bool IsTheatre { get; }
    protected abstract TypeMode Mode { get; }
    protected static DataPlayer Record => Hub.currentDataPlayer!;
    protected static ObjectDataManager Data => ObjectDataManager.Instance;
    protected static MapLevelManager Maps => MapLevelManager.Instance;

    /// <summary>Whether a match can start, and isn't starting already. Must be checked before anything is paid.</summary>
    public virtual bool CanStart => !isClickedStart;
    /// <summary>Price of a match in stamina.</summary>
    public int Tea => stamina;

    protected override void OnCreate()
    {
        view = Object.Add<ModeRequestView>(v => v.Build(IsTheatre));
        boxPowerUp = new(view.Dumplings);
        boxPowerUp.onLackResource += price => Shortage.OfferIfMissing(TypeResourcesValue.Soul, price);
        view.Window.CloseButton.Clicked += Close;
        view.Play.Clicked += PlayGame;
        view.Shortcut.Clicked += SkipButtonOnClick;
        foreach (var change in new[] { EventID.ChangeStamina, EventID.ChangeSoul })
            this.RegisterListener(change, (_, _) => { if (IsOpened) CalculatorAblePlay(); });
    }

    void ILocalized.OnLocalize()
    {
        if (!IsOpened) return;
        CalculatorAblePlay();
        boxPowerUp.Show();
    }

    /// <summary>Prepares the window. Called before it opens.</summary>
    public virtual void ClickStart()
    {
        ModeManager.Instance.CurrentModePlay = Mode;
        Maps.SetMapProcess();
        boxPowerUp.UpdateInfoListPowerUp(Maps.stageProcessing + Maps.mapProcessing * UtilityGame.MAX_STAGE_IN_MAP);
    }

    public override void OpenPanelOnly()
    {
        if (stamina == 0) ClickStart();
        CalculatorAblePlay();
        base.OpenPanelOnly();
    }

    /// <summary>Starts a normal match. Without a selected power-up the player is offered free ones for an ad first.</summary>
    protected void StartWithPowerUps() => FreePowerUps.Offer(boxPowerUp.GetListPowerUp(), hasSeenFilm =>
    {
        isPowerUpVideo = hasSeenFilm;
        StartGame();
        if (isPowerUpVideo && isClickedStart) FreePowerUps.Consume();
    });

    /// <summary>Enables the buttons, or shows why they are disabled.</summary>
    public abstract void CalculatorAblePlay();

    /// <summary>Returns why a shortcut can't be used, or null. It pays the rewards of the skipped part only once, so the next one needs a better result
    /// first.</summary>
    protected static string? WhyNoShortcut(int reached, int gold, int exp) =>
        reached < 1 ? Text("no_run_yet") : gold > 0 || exp > 0 ? null : Text("shortcut_has_paid");

    public abstract void SkipButtonOnClick();
    /// <summary>Starts where the longest match has ended. The window that offers the shortcut has taken its price already.</summary>
    public abstract void PlaySkipGame();
}

/// <summary>Starts survival mode. There are some turns per day, and a shortcut to the longest time.</summary>
public sealed class ControlRequestServival : ControlRequestEndless
{
    ManagerSurvivalMode.Shortcut? shortcut;

    protected override bool IsTheatre => false;
    protected override TypeMode Mode => TypeMode.SurvivalMode;

    public int TurnsLeft => Record.turnSurvivalBuy + ManagerFeatureMain.NUMBER_TURN_FREE_SURVIVAL - Record.turnSurvivalWasPlay;
    public override bool CanStart => base.CanStart && TurnsLeft > 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        view.MoreTurns.Clicked += ClickBuyTurnSurvival;
    }

    public override void ClickStart()
    {
        stamina = Data.survivalPlayCondition.staminaCost;
        base.ClickStart();
    }

    public override void CalculatorAblePlay()
    {
        view.ShowRecord(Text("best_night", $"{Record.timeBestSurvival.X:00}:{Record.timeBestSurvival.Y:00}"));
        view.ShowTurns(Math.Max(0, TurnsLeft), ManagerFeatureMain.NUMBER_TURN_FREE_SURVIVAL + Record.turnSurvivalBuy);
        view.ShowButtons(stamina, Shortage.CanPay(TypeResourcesValue.Stamina, stamina),
            WhyNoTurn, WhyNoShortcut(Record.skipTime, Record.skipGold, Record.skipExp));
    }

    string? WhyNoTurn => TurnsLeft > 0 ? null : Text("no_turn_left");

    public void ClickBuyTurnSurvival()
    {
        var tier = GameCounter.Instance.LastPremiumUser;
        var row = Data.premiumUserDatas[(int)tier];
        int most = row.turnSurvivalBuy - Record.turnSurvivalBuy;
        if (most < 1) MoreTurns.Refuse(tier);
        else PopupManager.Instance.OpenBuyTurn(TypeResources.Resources, (int)TypeResourcesValue.Soul, row.turnSurvivalPrice, 1, most, count =>
        {
            Record.turnSurvivalBuy += count;
            Hub.SaveDataPlayer();
            CalculatorAblePlay();
        });
    }

    public override void PlayGame()
    {
        if (TurnsLeft < 1) return;
        shortcut = null;
        Request(0, StartWithPowerUps);
    }

    public override void PlaySkipGame()
    {
        shortcut = new() { isUsedSkip = true, skipTime = Record.skipTime, skipGold = Math.Max(0, Record.skipGold), skipExp = Math.Max(0, Record.skipExp) };
        StartGame();
    }

    public override void SkipButtonOnClick() => Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.SkipSurvival);

    public override void StartGame()
    {
        if (!CanStart) return;
        isClickedStart = true;
        var names = Services.FireBaseManager.Instance;
        if (shortcut != null) Services.AnalyticManager.Instance.LogEventUserBehaviour(names.EventPlaySurvivalSkip, shortcut.skipTime / 60);
        else Services.AnalyticManager.Instance.LogEventUserBehaviour(names.EventPlaySurvivalNormal);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.StartGame);
        Record.turnSurvivalWasPlay++;
        Hub.SubStatmina(stamina);
        Hub.UpdatePlaySurvival(1);
        var eaten = boxPowerUp.GetListPowerUp();
        Maps.StartSurvival(eaten, isPowerUpVideo, shortcut);
        Hub.SaveDataToLocal();
        CoverMenu();
        Services.AnalyticManager.Instance.LogEventUserBehaviour("Survival_PowerUp_Use", string.Concat(eaten.Select((on, i) => on ? $"{i + 1}.{on}" : "")));
    }
}

/// <summary>Starts trick mode. The first matches of a day are free, then each one costs more.</summary>
public sealed class ControlRequestTrickMode : ControlRequestEndless
{
    int numPlayed;
    bool isSkip;

    /// <summary>Price of the next match in souls.</summary>
    public int Price { get; private set; }

    protected override bool IsTheatre => true;
    protected override TypeMode Mode => TypeMode.TrickMode;

    public override void ClickStart()
    {
        var rules = Data.generalGameData.trickModePlayCondition;
        if (Record.timePlayTrickMode?.IsDayOver(Time.LocalNow) != false) Record.countPlayTrickMode = 0;
        numPlayed = Record.countPlayTrickMode;
        stamina = rules.staminaCost;
        Price = rules.TicketPrice(numPlayed);
        base.ClickStart();
    }

    public override void CalculatorAblePlay()
    {
        view.ShowRecord(Text("best_round", Record.roundBestTrickMode));
        view.ShowTicket(Price, Shortage.CanPay(TypeResourcesValue.Soul, Price));
        view.Rounds = Record.skipRoundTrickMode >= 1 ? ManagerTrickMode.RoundsPassed(Hub.GetBattlePoint(), Record) : UtilityGame.ROUNDSKIPTRICKMODE;
        view.ShowButtons(stamina, Shortage.CanPay(TypeResourcesValue.Stamina, stamina), whyNot: null,
            WhyNoShortcut(Record.skipRoundTrickMode, Record.skipGoldTrickMode, Record.skipExpTrickMode));
    }

    public override void PlayGame()
    {
        isSkip = false;
        Request(Price, StartWithPowerUps);
    }

    public override void PlaySkipGame()
    {
        isSkip = true;
        StartGame();
    }

    public override void SkipButtonOnClick() => Controller?.OpenPopupAndCloseParent(TypeWindowInMainMenu.SkipTrickMode);

    public override void StartGame()
    {
        if (!CanStart) return;
        isClickedStart = true;
        Record.isPlayedTrickMode = true;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.StartGame);
        Hub.SubStatmina(stamina);
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, Price, save: false);
        Hub.UpdatePlayTrickMode(1);
        Maps.StartTrickMode(boxPowerUp.GetListPowerUp(), isPowerUpVideo, isSkip);
        Hub.SaveDataToLocal();
        CoverMenu();
    }
}

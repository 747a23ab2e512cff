/*
 * Offers to start survival or trick mode further on, in exchange for tickets, stamina and, in
 * trick mode, souls. The base class runs the whole sequence: Fill shows start, rewards and prices,
 * OnClickSkip checks what the player can pay, and SkipExecute takes the tickets and hands over to
 * the request window of the mode. The subclasses supply the ticket count, the start and the soul
 * price from the hero's record. That request window must be registered, since it also provides the
 * stamina price and starts the match.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Base of the windows that offer a shortcut into survival mode or trick mode.</summary>
public abstract class ControlUISkipMode : AnimatorPanel, ILocalized
{
    ModeSweepView view = null!;

    protected abstract bool IsTheatre { get; }
    protected abstract TypeWindowInMainMenu RequestWindow { get; }
    protected abstract int skipRequire { get; }
    /// <summary>
    /// Survival keeps this zero; trick mode overrides it.
    /// </summary>
    protected virtual int soulRequire => 0;
    protected static DataPlayer Record => GameManager.Instance.currentDataPlayer!;
    /// <summary>
    /// Both null checks are suppressed, so the panel needs a controller that knows RequestWindow
    /// before it is filled or clicked.
    /// </summary>
    protected ControlRequestEndless Request => Controller!.GetPanelControl<ControlRequestEndless>(RequestWindow)!;

    protected override void OnCreate()
    {
        view = Object.Add<ModeSweepView>(v => v.Build(IsTheatre));
        view.Window.CloseButton.Clicked += Close;
        view.Start.Clicked += OnClickSkip;
    }

    public override void OpenPanelOnly()
    {
        Fill();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) Fill();
    }

    void Fill()
    {
        var (start, gold, exp) = Start;
        // Negative rewards in the record are displayed as +0.
        view.Show(start, $"+{UtilityGame.ConvertKMT((long)Math.Max(0, gold))}", $"+{UtilityGame.ConvertKMT((long)Math.Max(0, exp))}");
        view.ShowPrice(skipRequire, Shortage.CanPay(TypeResourcesValue.Skip, skipRequire), Request.Tea, Shortage.CanPay(TypeResourcesValue.Stamina, Request.Tea),
            soulRequire, Shortage.CanPay(TypeResourcesValue.Soul, soulRequire));
    }

    /// <summary>Where the match starts, and the rewards of the skipped part.</summary>
    protected abstract (string Start, int Gold, int Exp) Start { get; }

    public void OnClickSkip()
    {
        // The checks stop at the first shortage, so a single offer appears. Nothing is taken yet.
        if (Shortage.OfferIfMissing(TypeResourcesValue.Skip, skipRequire)
            || Shortage.OfferIfMissing(TypeResourcesValue.Soul, soulRequire)
            || Shortage.OfferIfMissing(TypeResourcesValue.Stamina, Request.Tea))
            return;
        // With full material slots the start is handed to the popup as a callback, so the player
        // can continue from there.
        if (GameManager.Instance.dataPlayerCreated.Inventory.IsFullSlot(TypeResources.Materials))
            this.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(SkipExecute, TypeResources.Materials));
        else SkipExecute();
    }

    public void SkipExecute()
    {
        // Asked before the tickets are taken, so that a refused start costs nothing.
        if (!Request.CanStart) return;
        ProfileNeeds.Instance.AddValueToQuest(QuestType.UseSkip, 1, 0);
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.SkipBattle);
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Skip, skipRequire, save: false);
        Request.PlaySkipGame();                            // pays stamina and souls, and saves
    }
}

/// <summary>Shortcut of survival mode. It costs a ticket for every ten minutes.</summary>
public sealed class ControlUISkipSurvival : ControlUISkipMode
{
    const int SecondsPerTicket = 600;

    protected override bool IsTheatre => false;
    protected override TypeWindowInMainMenu RequestWindow => TypeWindowInMainMenu.Survival;
    protected override int skipRequire => TicketsFor(Record.skipTime);
    /// <summary>
    /// Minutes and seconds: 725 seconds give 12:05. Minutes are not turned into hours, so 6000
    /// seconds give 100:00.
    /// </summary>
    protected override (string, int, int) Start => ($"{Record.skipTime / 60:00}:{Record.skipTime % 60:00}", Record.skipGold, Record.skipExp);

    /// <summary>
    /// Integer division that rounds up: 0 seconds cost no ticket, 600 cost one and 601 already two.
    /// </summary>
    public static int TicketsFor(int seconds) => (seconds + SecondsPerTicket - 1) / SecondsPerTicket;
}

/// <summary>Shortcut of trick mode. It costs a ticket, and another one for every ten rounds.</summary>
public sealed class ControlUISkipTrickMode : ControlUISkipMode
{
    protected override bool IsTheatre => true;
    protected override TypeWindowInMainMenu RequestWindow => TypeWindowInMainMenu.TrickGame;
    protected override int skipRequire => TicketsFor(Record.skipRoundTrickMode);
    /// <summary>
    /// The cast requires the panel registered for TrickGame to be a ControlRequestTrickMode.
    /// </summary>
    protected override int soulRequire => ((ControlRequestTrickMode)Request).Price;
    /// <summary>
    /// The starting round is calculated from the current battle points and the record, while the
    /// rewards are stored values.
    /// </summary>
    protected override (string, int, int) Start =>
        (ManagerTrickMode.ShortcutFor(GameManager.Instance.GetBattlePoint(), Record).ToString(), Record.skipGoldTrickMode, Record.skipExpTrickMode);

    /// <summary>
    /// Integer division rounds down before one is added: rounds 0 to 9 cost one ticket, round 10
    /// two and round 25 three.
    /// </summary>
    public static int TicketsFor(int round) => round / 10 + 1;
}

using Krelo.Engine;
using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Base of the result windows: time, rewards, and the ways to go on.</summary>
public abstract class ControlUIWinLose : Component
{
    public const string WIN = "stage_clear", LOSE = "glorious_death";

    const int DefeatWords = 6;
    const float Left = 456, WindowWidth = 776, Middle = 360, ContentX = 48, ContentWidth = 680;
    const float ButtonHeight = 60, LoseHeight = 392, LoseDim = 0.52f;
    protected const float ItemsHeight = 108, MoneyHeight = 72, AdviceHeight = 112;
    /// <summary>Seconds until the buttons appear. A hasty press mustn't skip the stars or the advice, or pay for another match.</summary>
    internal const float ButtonsAfter = WindowAnimation.OpenTime + 0.85f;

    protected Label line = null!;
    protected ControlUIAccessoryWinLose rewards = null!;
    protected AdvicePanel advice = null!;
    protected Button btnBack = null!, btnNext = null!;
    protected PriceButton btnAgain = null!;

    public Window Window { get; private set; } = null!;
    /// <summary>True while the window is open but its buttons aren't visible yet.</summary>
    public bool IsAppearing => Window.IsOpen && grid.Alpha < 1;
    public Title lbTitle => Window.Title;
    public Button btnGift = null!;
    /// <summary>The row of buttons.</summary>
    public Row grid = null!;
    public WingWinLose wing = null!;

    protected static ManagerModeBase? control => ManagerModeBase.Instance;
    protected static bool canShowGift => AdsManager.Instance.HaveAds();

    /// <summary>Fills the window with the result of its mode.</summary>
    public abstract void UpdateUI(DataWinLose data);

    /// <summary>Starts the animations of the open window, after a delay in seconds.</summary>
    protected abstract void Play(float at);

    // ---- common parts

    public virtual void Build()
    {
        Window = Object.Add<Window>(w => w.Frame = Place(504));
        wing = Object.Add<WingWinLose>(w => w.Build(Window));
        line = Window.Put<Label>("line", new(ContentX, 158, ContentWidth, 30), l => l.Style = new(24, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        rewards = Window.Put<ControlUIAccessoryWinLose>("gains", new(ContentX, 260, ContentWidth, 160), g => g.Build());
        advice = Window.Put<AdvicePanel>("advice", new(ContentX, 218, ContentWidth, 104), a => a.Build());
        grid = Window.Put<Row>("buttons", new(16, 476, WindowWidth - 32, ButtonHeight), r => r.Anchors = Edges.Sides | Edges.Bottom);
        btnBack = PutButton(Pigment.Indigo, "back", Back);
        btnAgain = PutButton<PriceButton>(Pigment.Indigo, "again", () => control?.ReplayGame());
        btnAgain.KeepsFocus = true;
        btnGift = PutButton(Pigment.Gold, "film", () => control?.OnClickGift());
        btnNext = PutButton(Pigment.Vermilion, "onward", Next, "next");
    }

    static void Back() => control?.BackFromEnd();
    protected virtual void Next() => control?.BackMenu();

    protected Button PutButton(Colour colour, string icon, Action clicked, string name = "button") => PutButton<Button>(colour, icon, clicked, name);

    T PutButton<T>(Colour colour, string icon, Action clicked, string name = "button") where T : Button, new()
    {
        var button = grid.Put<T>(name, new(0, 0, 168, ButtonHeight), b => { b.Colour = colour; b.Icon = icon; });
        button.Clicked += clicked;
        return button;
    }

    static Box Place(float height) => new(Left, MathF.Round((Middle - height / 2) / 8) * 8, WindowWidth, height);

    /// <summary>Sets the height of the window and the positions of its parts.</summary>
    protected void Arrange(float height, float dim, float lineAt, float gainsAt)
    {
        Window.Frame = Place(height);
        Window.Dim = dim;
        line.Frame = new(ContentX, lineAt, ContentWidth, 30);
        rewards.Frame = new(ContentX, gainsAt, ContentWidth, 160);
    }

    /// <summary>Additional height of the window for the rewards.</summary>
    protected float RewardsHeight => rewards.HasItems ? ItemsHeight : rewards.HasCurrencies ? 0 : -MoneyHeight;

    /// <summary>Shows a defeat: how far the player has come, the rewards, and advice. There is no advice if he has given up.</summary>
    protected void ShowDefeat(TimeWinLose reached, float at, bool isRecord)
    {
        float more = RewardsHeight;
        Arrange(LoseHeight + more - (hasLeft ? AdviceHeight : 0), LoseDim, 48, 146);
        reached.Frame = new(ContentX, 98, ContentWidth, 32);
        advice.Frame = new(ContentX, 218 + more, ContentWidth, 104);
        line.Text = hasLeft ? HudText.Of("left_in_time") : DefeatMessage();
        advice.Object.Show(!hasLeft);
        if (!hasLeft && control is { } match) advice.Show(Advice.AfterDefeat(match), at + 0.5f);
        reached.Play(at, isRecord);
    }

    static bool hasLeft => control is ManagerFieldMode { HasLeft: true };

    string DefeatMessage()
    {
        int word = RandNumber.Random(0, DefeatWords);
        return HudText.Of("glorious_death_line_" + (word == 0 && wing.EnemyName == "five-leg-goat" ? "goat" : word));
    }

    /// <summary>Sets the title, and shows the gift button if an ad is available.</summary>
    public void SetTitle(bool isWin)
    {
        lbTitle.Text = HudText.Of(isWin ? WIN : LOSE);
        lbTitle.Colour = isWin ? Pigment.Vermilion : Pigment.Slate;
        btnGift.Object.Show(canShowGift && control is { isClaimGift: false });
        btnGift.SetText(HudText.Of("gift"));
    }

    /// <summary>Called just before the window opens.</summary>
    /// <param name="enemy">Figure of the enemy beside the hero: the last one that he has defeated, or after a defeat the last one that has hit him.</param>
    public void Show(string? enemy)
    {
        wing.EnemyName = enemy ?? "five-leg-goat";
        float at = WindowAnimation.OpenTime + 0.14f;
        rewards.Play(at);
        Play(at);
        grid.FadeIn(ButtonsAfter, 0.15f);
        if (control is { } match) wing.Play(match.dataHero, isBeaten: !hasLeft);
    }

    /// <summary>Disables the gift button: there is one gift per match.</summary>
    public void GiftTaken() => (btnGift.IsDisabled, btnGift.DisabledReason) = (true, HudText.Of("notification_done"));
}

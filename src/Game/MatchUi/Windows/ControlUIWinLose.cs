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
    const float Left = 456, Wide = 776, Middle = 360, Inside = 48, Room = 680;
    const float ButtonHeight = 60, LoseHeight = 392, LoseDim = 0.52f;
    protected const float ThingsHeight = 108, MoneyHeight = 72, AdviceHeight = 112;

    protected Label line = null!;
    protected ControlUIAccessoryWinLose gains = null!;
    protected AdvicePatch advice = null!;
    protected Button btnBack = null!, btnNext = null!;
    protected PriceButton btnAgain = null!;

    public Window Window { get; private set; } = null!;
    /// <summary>True while the window is open but its buttons aren't visible yet.</summary>
    public bool IsComing => Window.IsOpen && grid.Alpha < 1;
    public Title lbTitle => Window.Title;
    public Button btnGift = null!;
    /// <summary>The row of buttons.</summary>
    public Row grid = null!;
    public WingWinLose wing = null!;

    protected static ManagerModeBase? control => ManagerModeBase.Instance;
    protected static bool canShowGift => AdsManager.Instance.HaveAds();

    /// <summary>Fills the window with the result of its mode.</summary>
    public abstract void UpdateUI(DataWinLose data);

    /// <summary>Seconds from the opening of the window until its buttons appear.</summary>
    protected virtual float ButtonsAfter => 0.35f;

    /// <summary>Starts the animations of the open window, after a delay in seconds.</summary>
    protected abstract void Play(float at);

    // ---- common parts

    public virtual void Build()
    {
        Window = Object.Add<Window>(w => w.Frame = Place(504));
        wing = Object.Add<WingWinLose>(w => w.Build(Window));
        line = Window.Put<Label>("line", new(Inside, 158, Room, 30), l => l.Style = new(24, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        gains = Window.Put<ControlUIAccessoryWinLose>("gains", new(Inside, 260, Room, 160), g => g.Build());
        advice = Window.Put<AdvicePatch>("advice", new(Inside, 218, Room, 104), a => a.Build());
        grid = Window.Put<Row>("buttons", new(16, 476, Wide - 32, ButtonHeight), r => r.Anchors = Edges.Sides | Edges.Bottom);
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
        var button = grid.Put<T>(name, new(0, 0, 168, ButtonHeight), b => (b.Colour, b.Icon) = (colour, icon));
        button.Clicked += clicked;
        return button;
    }

    static Box Place(float height) => new(Left, MathF.Round((Middle - height / 2) / 8) * 8, Wide, height);

    /// <summary>Sets the height of the window and the positions of its parts.</summary>
    protected void Arrange(float height, float dim, float lineAt, float gainsAt)
    {
        Window.Frame = Place(height);
        Window.Dim = dim;
        line.Frame = new(Inside, lineAt, Room, 30);
        gains.Frame = new(Inside, gainsAt, Room, 160);
    }

    /// <summary>Additional height of the window for the rewards.</summary>
    protected float More => gains.HasThings ? ThingsHeight : gains.HasMoney ? 0 : -MoneyHeight;

    /// <summary>Shows a defeat: how far the player has come, the rewards, and advice. There is no advice if he has given up.</summary>
    protected void TellDefeat(TimeWinLose reached, float at, bool isRecord)
    {
        float more = More;
        Arrange(LoseHeight + more - (hasLeft ? AdviceHeight : 0), LoseDim, 48, 146);
        reached.Frame = new(Inside, 98, Room, 32);
        advice.Frame = new(Inside, 218 + more, Room, 104);
        line.Text = hasLeft ? HudText.Of("left_in_time") : WordsForDefeat();
        advice.Object.Show(!hasLeft);
        if (!hasLeft && control is { } match) advice.Show(Advice.For(match), at + 0.5f);
        reached.Play(at, isRecord);
    }

    static bool hasLeft => control is ManagerFieldMode { HasLeft: true };

    string WordsForDefeat()
    {
        int word = RandNumber.Random(0, DefeatWords);
        return HudText.Of("glorious_death_line_" + (word == 0 && wing.Slip == "five-leg-goat" ? "goat" : word));
    }

    /// <summary>Sets the title, and shows the gift button if an ad is available.</summary>
    public void SetTitle(bool isWin)
    {
        lbTitle.Text = HudText.Of(isWin ? WIN : LOSE);
        lbTitle.Colour = isWin ? Pigment.Vermilion : Pigment.Slate;
        btnGift.Object.Show(canShowGift && control is { isClaimGift: false });
        btnGift.SetText(HudText.Of("gift"));
    }

    /// <summary>Called just before the window opens. <paramref name="lastSlip"/> is the last defeated enemy, who stands beside the hero.</summary>
    public void Show(string lastSlip)
    {
        wing.Slip = lastSlip == "" ? "five-leg-goat" : lastSlip;
        float at = SheetMotion.OpenTime + 0.14f;
        gains.Play(at);
        Play(at);
        grid.FadeIn(SheetMotion.OpenTime + ButtonsAfter, 0.15f);       // otherwise the last clicks of the fight could hit them
        if (control is { } match) wing.Play(match.dataHero, isBeaten: !hasLeft);
    }

    /// <summary>Disables the gift button: there is one gift per match.</summary>
    public void GiftTaken() => (btnGift.IsDisabled, btnGift.DisabledReason) = (true, HudText.Of("notification_done"));
}

/*
 * Asks after a defeat whether the player wants to go on, by paying souls, watching a video or
 * giving up. Build creates the widgets once. Init fills in texts, price and the choice of buttons,
 * and Open shows the panel with the buttons fading in late. Each answer closes the panel first and
 * then calls the current mode, which does the actual work. Answered follows a soul or video answer
 * but not a refusal.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Offers a revival for souls after a defeat.</summary>
public sealed class ControlUIContinue : AnimatorPanel
{
    const float Wide = 640, High = 264;
    /// <summary>Seconds until the buttons appear. When the time is over, the player is still clicking on enemies.</summary>
    const float ButtonsAfter = 0.8f;

    FaceSign face = null!;
    PriceTag price = null!;
    Label owned = null!, defeatNote = null!;
    Button btnCancel = null!;

    public Label notification = null!;
    public Button btnGem = null!, btnWatchVideo = null!;
    public Row grid = null!;
    public int gem;
    /// <summary>
    /// True until the button row is fully opaque. It reads the fade that Open starts.
    /// </summary>
    public bool IsAppearing => grid.Alpha < 1;

    /// <summary>Raised when the player has accepted and the match has handled it.</summary>
    public event Action? Answered;

    public void Build()
    {
        var window = Object.Add<Window>(w =>
        {
            w.Frame = new(320, 224, Wide, High);
            w.Dim = 0.55f;
            w.HasClickDelay = true;
        });
        window.Title.SetTextKey("wait_word");
        face = window.Put<FaceSign>("face", new(48, 60, 128, 128), f =>
        {
            f.Ground = Pigment.Slate;
            f.Build();
        });
        notification = window.Put<Label>("text", new(208, 66, 376, 58), l =>
        {
            l.Style = new(22, Align: Align.TopLeft, Wrap: true, ShrinkToFit: true);
            l.Pivot = default;
        });
        price = window.Put<PriceTag>("price", new(208, 136, 104, 36));
        owned = window.Put<Label>("owned", new(328, 136, 220, 36), l => l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true));
        defeatNote = window.Put<Label>("else", new(208, 180, 376, 26), l => l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true));
        // The row begins at 236 in a window 264 high, so the 60 high buttons hang 32 below its
        // edge.
        grid = window.Put<Row>("buttons", new(8, High - 28, Wide - 16, 60));
        btnCancel = Put(Pigment.Indigo, icon: null, "let_it_dry", OnClickCancel);
        btnWatchVideo = Put(Pigment.Gold, "film", "film", OnClickVideo);
        btnGem = Put(Pigment.Vermilion, "soul", "touch_up", OnClickGem);
        window.FirstFocus = btnCancel;
    }

    /// <summary>
    /// The text key is also the widget's name. The position is left at 0, 0 because the row places
    /// its buttons when Init calls Arrange.
    /// </summary>
    Button Put(Colour colour, string? icon, string text, Action clicked)
    {
        var button = grid.Put<Button>(text, new(0, 0, 168, 60), b => { b.Colour = colour; b.Icon = icon; });
        button.SetText(HudText.Of(text));
        button.Clicked += clicked;
        return button;
    }

    public override void Open()
    {
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        OpenPanelOnly();
        grid.FadeIn(ButtonsAfter, 0.15f);
        Stage.Service<WidgetInput>().Focus.Set(null);            // no focus: a hasty key neither pays nor declines
        Tween.Shake(face.Object, new(5, 0), 0.3f).Delay(WindowAnimation.OpenTime);
    }

    public override void Close()
    {
        if (!IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        ClosePanelOnly();
    }

    /// <param name="noti">Text with optional placeholders: {0} is the price, {1} the currency, {2} the seconds gained.</param>
    public void Init(string noti, bool continueByGem, bool continueByVideo, int gem)
    {
        this.gem = gem;
        notification.Text = UtilityGame.Format(noti, gem, HudText.Of("soul_in_sentence"), ObjectDataManager.Instance.dataReviveValue.timeOverTimeRevive);
        long have = ResourcesUtil.Instance.GetResourceSoul();
        // The comparison goes to the price tag alone. The soul button depends on continueByGem and
        // is shown even if the player owns too little.
        price.Show(TypeResourcesValue.Soul, UtilityGame.FormatNumber(gem), have >= gem);
        owned.Text = HudText.Of("you_have", UtilityGame.FormatNumber(have));
        defeatNote.SetTextKey(GameManager.Instance.isActivedAutoAttack ? "dries_lost_without_auto" : "dries_lost");
        btnGem.Object.Show(continueByGem);
        // The mode's permission isn't enough: an ad must also be ready at the moment of Init.
        btnWatchVideo.Object.Show(continueByVideo && AdsManager.Instance.HaveAds());
        // Has to follow the two lines above, since the layout depends on which buttons are shown.
        grid.Arrange();
        // Without a running mode the face falls back to hero 0.
        face.Show("hero" + (ManagerModeBase.Instance?.dataHero.h ?? 0), clip: "freeze");
    }

    /// <summary>
    /// The panel takes no souls itself and leaves that to the mode. Answered comes last, so
    /// listeners see the state after RevivePlayer. It is raised even when there is no mode.
    /// </summary>
    public void OnClickGem()
    {
        Close();
        ManagerModeBase.Instance?.RevivePlayer();
        Answered?.Invoke();
    }

    public void OnClickVideo()
    {
        Close();
        ManagerModeBase.Instance?.ReviveVideo();
        Answered?.Invoke();
    }

    /// <summary>
    /// Doesn't raise Answered. Whoever waits for a refusal must learn of it from the mode.
    /// </summary>
    public void OnClickCancel()
    {
        Close();
        ManagerModeBase.Instance?.NoRevive();
    }
}

/*
 * Shows the end of a match: results, stars or an offer to revive, and buttons that lead on. Build
 * must run first, since it creates the labels and groups that the other methods write to. PutLine
 * creates each result line hidden and adds it to lines; both SetValueDialog overloads write the
 * texts and finish in ShowHero, which shows and stacks the filled lines. SetValueIsWin shows the
 * stars, while the time-over and game-over methods replace them with the offer, whose contents
 * SetCanRevive chooses. The buttons pass their clicks to the current mode.
 */
using Krelo.MatchUi;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Spare;

/// <summary>Results of a match, each beside the player's best one. After a defeat, it also offers a revive. Lines without a value are hidden.</summary>
public sealed class ControlUIDialogWinLose : PopupView
{
    /// <summary>
    /// Now and BestColumnX are the left edges of the two value columns. Values are 130 wide, so the
    /// first column ends at 290, 10 before the second begins.
    /// </summary>
    const float FirstLineY = 174, LineHeight = 38, Now = 160, BestColumnX = 300;

    /// <summary>
    /// Kept in the order in which Build creates the lines, which is also their order from top to
    /// bottom. The label is the one that decides whether its line is shown.
    /// </summary>
    readonly List<(SceneObject Line, Label Now)> lines = [];
    StarWinLose stars = null!;
    Group offer = null!, figures = null!;

    /// <summary>
    /// The plain name is the value of this match, and the same name with B is the best one. PutLine
    /// returns them as a pair in that order.
    /// </summary>
    public Label txtTime = null!, txtTimeB = null!, txtRound = null!, txtRoundB = null!, txtGold = null!, txtGoldB = null!, txtSoul = null!, txtSoulB = null!,
        txtEXP = null!, txtEXPB = null!;
    public Label txtMessage = null!, txtLevel = null!, txtEventCoin = null!;
    public Title txtLable => Window.Title;
    public Bar silderEXP = null!;
    public Button btnGemRevive = null!, btnVideoRevive = null!;
    public Group canRevive = null!, canNotRevive = null!;

    /// <summary>
    /// Null if there is no current mode or it is of another type. The calls through it are then
    /// skipped, but replay and next still log their click.
    /// </summary>
    static ManagerPVEMode? managerPVEMode => ManagerModeBase.Instance as ManagerPVEMode;

    // ---- layout

    public void Build()
    {
        MakeSheet(760, 440, Pigment.Indigo);
        stars = Window.Put<StarWinLose>("stars", new(214, 28, 332, 112), s => s.Build());
        figures = Window.Put<Group>("figures", new(48, 0, 664, 400), g => g.Pivot = default);
        (txtTime, txtTimeB) = PutLine("time_word", null);
        (txtRound, txtRoundB) = PutLine("round_word", null);
        (txtGold, txtGoldB) = PutLine("gold", "items/currency/gold_small");
        (txtSoul, txtSoulB) = PutLine("soul", "items/currency/soul_small");
        (txtEXP, txtEXPB) = PutLine("exp", "items/currency/exp_small");
        figures.Put<Label>("best", new(BestColumnX, FirstLineY - 26, 130, 26), l => l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true)).SetTextKey("best_word");
        // The panel spans 456 to 664, the right edge of figures, and leaves 26 free beside the
        // best column, which ends at 430.
        figures.Put<Picture>("hero", new(456, FirstLineY - 12, 208, 136), p => p.Sprite = Paper.Patch(208, 136, "#ecd9b2", 14));
        txtLevel = figures.Put<Label>("level", new(470, FirstLineY, 180, 34), l => l.Style = new(24, Face.Display, Align: Align.Centre, ShrinkToFit: true));
        silderEXP = figures.Put<Bar>("experience", new(476, FirstLineY + 42, 168, 20), b => b.Colour = Pigment.Sky);
        figures.Put<Picture>("pumpkin", new(512, FirstLineY + 74, 34, 34), p => p.Name = "items/currency/pumpkin_small");
        txtEventCoin = figures.Put<Label>("pumpkins", new(554, FirstLineY + 74, 90, 34), l => l.Style = new(22));
        BuildOffer();
        var row = PutRow("buttons");
        Put(row, Pigment.Indigo, "again", "again", OnClickReplayButton);
        Put(row, Pigment.Malachite, null, "improve", OpenStronger);
        // The focus starts on the button that leads on, although it is the last in the row.
        Window.FirstFocus = Put(row, Pigment.Vermilion, "onward", "next", OnClickNextButton);
    }

    void BuildOffer()
    {
        // Covers nearly the same place as the stars (40 to 140 from the top, against 28 to 140),
        // which is why Offer hides the stars.
        offer = Window.Put<Group>("offer", new(60, 40, 640, 100), g => g.Pivot = default);
        txtMessage = offer.Put<Label>("message", new(0, 0, 640, 30), l => l.Style = new(20, Align: Align.Centre, ShrinkToFit: true));
        canRevive = offer.Put<Group>("can", new(0, 36, 640, 56), g => g.Pivot = default);
        // Two buttons of 196 with a gap of 16 take up 408 of 640, so the first starts at 116 to
        // centre the pair.
        btnGemRevive = canRevive.Put<Button>("cinnabar", new(116, 0, 196, 52), b => { b.Colour = Pigment.Vermilion; b.Icon = "soul"; });
        btnVideoRevive = canRevive.Put<Button>("film", new(328, 0, 196, 52), b => { b.Colour = Pigment.Gold; b.Icon = "film"; });
        btnGemRevive.SetTextKey("touch_up");
        btnVideoRevive.SetTextKey("watch_video_to_reborn");
        // Takes the same place as canRevive, so only one of the two may be visible; SetCanRevive
        // keeps to that.
        canNotRevive = offer.Put<Group>("can't", new(0, 36, 640, 56), g => g.Pivot = default);
        canNotRevive.Put<Label>("over", new(0, 0, 640, 52),
            l => l.Style = new(22, Face.Display, Pigment.Umber, Align: Align.Centre)).SetTextKey("glorious_death_line_goat");
        canNotRevive.Object.Hide();
        offer.Object.Hide();
    }

    (Label, Label) PutLine(string word, string? picture)
    {
        // The height of 0 is provisional, as ShowHero places the line once it is known which lines
        // have a value.
        var line = figures.Put<Group>(word, new(0, 0, 460, 34), g => g.Pivot = default);
        if (picture != null) line.Put<Picture>("picture", new(0, 0, 34, 34), p => p.Name = picture);
        else line.Put<Label>("word", new(0, 0, Now - 12, 34), l => l.Style = new(18, Colour: Pigment.Umber, ShrinkToFit: true)).SetTextKey(word);
        var now = line.Put<Label>("now", new(Now, 0, 130, 34), l => l.Style = new(24, ShrinkToFit: true));
        var best = line.Put<Label>("best", new(BestColumnX, 0, 130, 34), l => l.Style = new(20, Colour: Pigment.Umber, ShrinkToFit: true));
        // A line whose value is never set stays hidden, such as round and soul after a campaign
        // stage.
        line.Object.Hide();
        lines.Add((line.Object, now));
        return (now, best);
    }

    static Button Put(Row row, Colour colour, string? icon, string key, Action clicked)
    {
        var button = PutButton(row, colour, icon);
        button.SetText(HudText.Of(key));
        button.Clicked += clicked;
        return button;
    }

    // ---- content

    static string Amount(int value) => "+" + UtilityGame.ConvertKMT((long)value);

    /// <summary>Shows the results of a campaign stage.</summary>
    public void SetValueDialog(int timeOver, int bestTimeOver, int vGold, int vGoldB, int vExp, int vExpB, int lvP, float expP, int eventCoin)
    {
        // In fighting mode the main menu is loaded instead, and no value is written.
        if (ModeManager.Instance.IsFightingMode)
        {
            SceneManager.Instance.LoadScence(NameScene.mainMenu, true);
            return;
        }
        txtTime.Text = HudText.Time(timeOver);
        txtTimeB.Text = HudText.Time(bestTimeOver);
        txtGold.Text = Amount(vGold);
        txtGoldB.Text = Amount(vGoldB);
        txtEXP.Text = Amount(vExp);
        txtEXPB.Text = Amount(vExpB);
        ShowHero(lvP, expP, eventCoin);
    }

    /// <summary>Shows the results of an endless mode.</summary>
    public void SetValueDialog(int timeOver, int bestTimeOver, int vGold, int vGoldB, int vSoul, int vSoulB, int vExp, int lvP, float expP, int eventCoin,
        int round, int bestRound)
    {
        txtTime.Text = HudText.Time(timeOver);
        txtTimeB.Text = HudText.Time(bestTimeOver);
        txtRound.Text = round.ToString();
        txtRoundB.Text = bestRound.ToString();
        txtGold.Text = Amount(vGold);
        txtGoldB.Text = Amount(vGoldB);
        txtSoul.Text = Amount(vSoul);
        txtSoulB.Text = Amount(vSoulB);
        // There is no best experience here. The line still appears, because only the value of this
        // match counts.
        txtEXP.Text = Amount(vExp);
        ShowHero(lvP, expP, eventCoin);
    }

    void ShowHero(int level, float experience, int eventCoin)
    {
        txtLevel.Text = HudText.Of("level_number", level);
        silderEXP.Value = experience;
        txtEventCoin.Text = eventCoin.ToString();
        float y = FirstLineY;
        // Hidden lines take up no height. With time, gold and experience filled, they stand at
        // 174, 212 and 250.
        foreach (var (line, now) in lines)
        {
            // An amount of 0 keeps its line, because Amount puts a plus sign before it and the
            // text is not empty.
            line.Show(now.Text != "");
            if (!line.IsShown) continue;
            line.Position = new(line.Position.X, y);
            y += LineHeight;
        }
    }

    public void SetValueIsWin(int numStar)
    {
        // Any other number of stars changes nothing, not even the title.
        if (numStar is < 1 or > 3) return;
        txtLable.Text = HudText.Of(ControlUIWinLose.WIN);
        stars.Object.Show();
        stars.UpdateUI(numStar);
    }

    public void SetValueIsTimeOver(int value) => Offer(UtilityGame.TitleTimeOver, UtilityGame.ReviveTimeOver, value);
    public void SetValueIsGameOver(int value) => Offer(UtilityGame.TitleGameOver, UtilityGame.ReviveGameOver, value);

    /// <summary>
    /// Both defeats share this and differ only in their texts. The message is formatted with the
    /// price, the word for the currency and the revive time, in that order.
    /// </summary>
    void Offer(string title, string message, int price)
    {
        stars.Object.Hide();
        offer.Object.Show();
        (txtLable.Text, txtMessage.Text) = (title,
            UtilityGame.Format(message, price, HudText.Of("soul_in_sentence"), ObjectDataManager.Instance.dataReviveValue.timeOverTimeRevive));
    }

    /// <summary>
    /// Shows the buttons if at least one way to revive is open, otherwise the closing line. With
    /// only the video available, both buttons are visible and the gem button is disabled. These
    /// groups lie inside offer, so they appear only once Offer has shown it.
    /// </summary>
    public void SetCanRevive(bool canReviveGem, bool canReviveVideo)
    {
        canRevive.Object.Show(canReviveGem || canReviveVideo);
        canNotRevive.Object.Show(!canReviveGem && !canReviveVideo);
        (btnGemRevive.IsDisabled, btnVideoRevive.IsDisabled) = (!canReviveGem, !canReviveVideo);
    }

    // ---- buttons

    public void OnClickReplayButton()
    {
        managerPVEMode?.ReplayGame();
        AnalyticManager.Instance.LogEventUserBehaviour("Click_Other", "PVE_Replay_Result");
    }

    public void OnClickNextButton()
    {
        managerPVEMode?.NextToMap();
        AnalyticManager.Instance.LogEventUserBehaviour("Click_Other", "PVE_Next_Result");
    }

    /// <summary>
    /// Goes through the base class, unlike the three methods below, so it does not depend on the
    /// campaign mode.
    /// </summary>
    public void OpenStronger() => ManagerModeBase.Instance?.OpenStronger();
    public void OpenAccessories() => managerPVEMode?.OpenAccessories();
    public void OpenUpdateChar() => managerPVEMode?.OpenUpgradeChar();
    public void OpenUpdateSkill() => managerPVEMode?.OpenUpgradeSkill();
}

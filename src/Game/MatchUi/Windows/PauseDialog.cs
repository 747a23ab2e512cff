/*
 * Lets the player switch sound and key hints, carry on, or leave the match in a way that depends
 * on the current mode. `Build` creates the controls once and must run before `OnEnable`, which
 * uses them. Each time the window is enabled, `OnEnable` copies the current settings into the
 * switches, and from then on a switch writes its change straight back.
 */
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>The pause window, with settings for sound and keys.</summary>
public sealed class PauseDialog : PopupView
{
    const float FirstRow = 112, RowStep = 44;
    /// <summary>Seconds until "Leave" appears. The player may still be clicking on enemies.</summary>
    const float LeaveAfter = 0.85f;

    Toggle music = null!, sounds = null!, keys = null!;
    Label line = null!;
    /// <summary>
    /// Hold the last volume above zero that `OnEnable` has read; full volume if there was none.
    /// </summary>
    float musicBefore = 1, soundsBefore = 1;               // volumes to restore when they are switched on again
    /// <summary>
    /// True while `OnEnable` sets the switches, so that their handlers ignore it and only the
    /// player's changes reach the settings.
    /// </summary>
    bool isReading;

    public Button Leave { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(520, 296, Pigment.Vermilion);
        Window.Title.SetTextKey("paused");
        line = PutText(420, 44);
        line.Style = line.Style with { Size = 19, ShrinkToFit = true };
        line.Height = 50;
        line.SetTextKey("paused_line");
        music = PutSwitch(0, "music", on => SoundManager.Instance.SetSoundBGMUI(on ? musicBefore : 0));
        sounds = PutSwitch(1, "sounds", on => SoundManager.Instance.SetSoundSEUI(on ? soundsBefore : 0));
        keys = PutSwitch(2, "show_keys", on => KeyChip.AreShown = on);
        var row = PutRow("buttons");
        row.Object.Y += 2;
        Leave = PutButton(row, Pigment.Indigo, "back");
        var on = PutButton(row, Pigment.Vermilion, "crossed-sabres");
        Leave.SetText(HudText.Of("leave"));
        on.SetText(HudText.Of("carry_on"));
        // The order of the branches matters: field mode and an unfinished raid need their own way
        // out. A finished raid falls through to the last branch and is left without a question.
        // Without a mode, nothing happens.
        Leave.Clicked += () =>
        {
            if (ManagerModeBase.Instance is ManagerFieldMode field) field.OnClickGetLost();        // the result so far counts
            else if (ManagerModeBase.Instance is ManagerRaidMode { isFinishGame: false } raid)
            {
                raid.controlUI.CloseSetting();                 // one window at a time
                // Comes after closing the pause window, so that the match is held while the
                // question is open.
                UtilityGame.PauseGame();
                PopupManager.Instance.OpenNotification(HudText.Of("surrender"), HudText.Of("leave_the_raid"), () => raid.LeaveFor(raid.EntryWindow),
                    isYesNo: true,
                    raid.ResumeGame);
            }
            else if (ManagerModeBase.Instance is { } match) match.LeaveFor(match.EntryWindow);
        };
        on.Clicked += () => ManagerModeBase.Instance?.ResumeGame();
        Window.FirstFocus = on;
        Window.HasClickDelay = true;                       // the pause often begins in the middle of a series of clicks
    }

    /// <summary>
    /// Rows count from 0: row 2 lies at 112 + 2 * 44 = 200. The name serves as the text key too.
    /// </summary>
    Toggle PutSwitch(int row, string name, Action<bool> changed)
    {
        float y = FirstRow + row * RowStep;
        Window.Put<Label>(name, new(64, y, 300, 30), l => l.Style = new(19, ShrinkToFit: true)).SetTextKey(name);
        var toggle = Window.Put<Toggle>(name, new(392, y, 64, 30));
        toggle.Changed += on =>
        {
            if (!isReading) changed(on);
        };
        return toggle;
    }

    protected override void OnEnable()
    {
        float musicNow = SoundManager.Instance.GetValueSliderBGM(), soundsNow = SoundManager.Instance.GetValueSliderSE();
        // A volume of zero isn't stored. If music was 0.4 and now reads 0, `musicBefore` stays
        // 0.4, and switching on brings that back instead of silence.
        if (musicNow > 0) musicBefore = musicNow;
        if (soundsNow > 0) soundsBefore = soundsNow;
        isReading = true;
        music.IsOn = musicNow > 0;
        sounds.IsOn = soundsNow > 0;
        keys.IsOn = KeyChip.AreShown;
        isReading = false;
        Leave.FadeIn(LeaveAfter, 0.15f);
    }
}

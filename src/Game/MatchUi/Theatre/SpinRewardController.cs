/*
 * Presents the outcome of the last wheel as a popup with a title and the rewards. Init must run
 * before Open, because it sets the bonus on which the title, the list and the winning sound
 * depend. The claim button closes the panel and then sends the match back to the menu.
 */
using Krelo.Data;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.MatchUi;

/// <summary>Shows the result of the last wheel. Closing it leaves the match.</summary>
public sealed class SpinRewardController : AnimatorPanel
{
    const int LossMessages = 6;

    RewardPopup view = null!;

    /// <summary>Factor of the rewards; 0 if they are lost.</summary>
    public int bonus { get; private set; }
    public bool lucky => bonus > 0;
    public string title { get; private set; } = "";

    protected override void OnCreate()
    {
        view = Object.Add<RewardPopup>(v => v.Build());
        view.Claim.Clicked += () =>
        {
            Close();
            ManagerModeBase.Instance?.BackMenu();
        };
    }

    public void Init(int bonus, IReadOnlyList<Item> won)
    {
        // Set first, since lucky is derived from it in the next lines.
        this.bonus = bonus;
        // A bonus of 2 reads the text win_2; a loss reads unlucky_ with a random number, so that
        // the message varies.
        title = HudText.Of(lucky ? "win_" + bonus : "unlucky_" + RandNumber.Random(1, LossMessages + 1));
        view.Show(HudText.Of("one_more_wheel"), title,
            lucky ? [.. won.Where(item => item.value > 0).Select(Reward.Of)] : [new("items/charms/mothball", "0", Name: HudText.Of("bad_luck"))]);
    }

    public override void Open()
    {
        // Keeps a second call from repeating the sounds and the reveal.
        if (IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ShowPopUp);
        if (lucky) SoundManager.Instance.PlayAudioFile("wheel_win");
        OpenPanelOnly();
        view.Reveal();
    }

    public override void Close()
    {
        if (!IsOpened) return;
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.HidePopUp);
        ClosePanelOnly();
    }
}

using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.MatchUi;

/// <summary>The HUD of trick mode. It shows the difficulty and the reward of the round.</summary>
public sealed class ControlUITrickMode : ControlUIBossMode, IMatchHud
{
    ControlSpinTrickMode? wheel;
    SpinRewardController? reward;

    /// <summary>The results of both wheels.</summary>
    public WheelResultSign fight = null!, prize = null!;

    [PublicApi] public Label txtLevelMap => fight.Text;
    [PublicApi] public Label txtLevelReward => prize.Text;

    public ControlSpinTrickMode controlSpinTrickMode => wheel ??= new SceneObject("last wheel", Object).Add<ControlSpinTrickMode>(w =>
    {
        w.Left += BackGameOver;
        w.Stopped += ShowSpinReward;
    });
    public SpinRewardController spinRewardController => reward ??= new SceneObject("last prize", Object).Add<SpinRewardController>();

    protected override void BuildMode()
    {
        base.BuildMode();
        fight = PutTop<WheelResultSign>("difficulty", new(392, 17, 160, 40), s => s.Build("crossed-sabres", Pigment.Vermilion));
        prize = PutTop<WheelResultSign>("reward", new(732, 17, 160, 40), s => s.Build("present", Pigment.Malachite));
        eventCoinUI.PageFrame = new(1004, 64, 84, 28);     // below the gold, to leave room for the prize
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUITrickModeWinLose>(panel => panel.Build());

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Hub.IsActiveAutoMode) EnableAutoMode();
    }

    // ---- wheels of a round

    static readonly string[] levels = ["normal", "hard", "extreme", "nightmare", "hell"];

    public void ShowDraw(TypeLevelMap fight, TypeLevelMap prize)
    {
        if (fight == TypeLevelMap.None) ResetUiMapReward();
        else SetUiLevelMap(UtilityGame.GetLocalizeTypeLevelMap(fight));
        if (prize != TypeLevelMap.None) SetUiLevelReward(UtilityGame.GetLocalizeTypeLevelMap(prize));
    }

    public void ResetUiMapReward()
    {
        fight.Show(-1, "");
        prize.Show(-1, "");
    }

    public void SetUiLevelMap(string level) => fight.Show(DifficultyOf(level), level);
    public void SetUiLevelReward(string level) => prize.Show(DifficultyOf(level), level);

    /// <summary>Returns the index of a difficulty by its translated name, because the caller has nothing else.</summary>
    static int DifficultyOf(string level) => Array.FindIndex(levels, key => HudText.Of("stage_level_" + key) == level);

    // ---- last wheel

    public void OpenPanelSpin()
    {
        CloseWinLoseDialog();
        controlSpinTrickMode.Open();
    }

    public void ClosePanelSpin() => wheel?.Close();

    /// <summary>Declines the last wheel and returns to the result.</summary>
    public void BackGameOver()
    {
        ClosePanelSpin();
        OpenWinLoseDialog();
    }

    /// <summary>Prepares the window with the rewards, which are credited already. It opens when the wheel stops.</summary>
    public void OpenPanelSpinReward(int factor, IReadOnlyList<Item> won) => spinRewardController.Init(factor, won);

    void ShowSpinReward()
    {
        ClosePanelSpin();
        spinRewardController.Open();
    }

    public override bool BackAtEnd()
    {
        if (reward is { IsOpened: true }) return true;     // this window handles the key itself
        if (wheel is not { IsOpened: true }) return base.BackAtEnd();
        wheel.Leave();
        return true;
    }
}

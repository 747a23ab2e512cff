using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>The screen of the wheel's rounds: how hard they are, and what they pay.</summary>
public sealed class ControlUITrickMode : ControlUIBossMode
{
    /// <summary>What both wheels have drawn.</summary>
    public PaintSign fight = null!, prize = null!;

    public Label txtLevelMap => fight.Text;
    public Label txtLevelReward => prize.Text;

    protected override void BuildMode()
    {
        base.BuildMode();
        fight = PutTop<PaintSign>("difficulty", new(392, 17, 160, 40), s => s.Build("crossed-sabres", Pigment.Vermilion));
        prize = PutTop<PaintSign>("reward", new(732, 17, 160, 40), s => s.Build("present", Pigment.Malachite));
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUITrickModeWinLose>(panel => panel.Build());

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Hub.IsActiveAutoMode) EnableAutoMode();
    }

    static readonly string[] levels = ["normal", "hard", "extreme", "nightmare", "hell"];

    public void ResetUiMapReward()
    {
        fight.Show(-1, "");
        prize.Show(-1, "");
    }

    public void SetUiLevelMap(string level) => fight.Show(PaintOf(level), level);
    public void SetUiLevelReward(string level) => prize.Show(PaintOf(level), level);

    /// <summary>The wheels only hand on a name; its paint is found by that.</summary>
    static int PaintOf(string level) => Array.FindIndex(levels, key => HudText.Of("stage_level_" + key) == level);
}

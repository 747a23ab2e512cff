using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>The screen of the wheel's rounds: how hard they are, and what they pay.</summary>
public sealed class ControlUITrickMode : ControlUIBossMode
{
    public Label txtLevelMap = null!, txtLevelReward = null!;

    protected override void BuildMode()
    {
        base.BuildMode();
        txtLevelMap = PutTop<Label>("difficulty", new(300, 22, 240, 30), l => l.Style = HudText.Word(20, 3, Align.Right));
        txtLevelReward = PutTop<Label>("reward", new(740, 22, 130, 30), l => l.Style = HudText.Word(20, 3, Align.Left));
    }

    protected override ControlUIWinLose BuildWinLose(SceneObject place) => place.Add<ControlUITrickModeWinLose>(panel => panel.Build());

    public override void UpdateUI()
    {
        base.UpdateUI();
        if (Hub.IsActiveAutoMode) EnableAutoMode();
    }

    public void ResetUiMapReward() => txtLevelMap.Text = txtLevelReward.Text = "";
    public void SetUiLevelMap(string level) => txtLevelMap.Text = level;
    public void SetUiLevelReward(string level) => txtLevelReward.Text = level;
}

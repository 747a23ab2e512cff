using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>Calls from the match to its HUD, and the commands of the HUD: pause and back.</summary>
public abstract partial class ManagerModeBase
{
    const float HurtTime = 0.5f;
    const int Skills = 4;

    public void SetEXPPlayer(float percent, bool isEnemy) => controlUI.SetValueEXPProcess(percent, isEnemy);
    public void OnOffBonusUI(TypeBonusInMap typeBonus, bool value, bool isEnemy) => controlUI.OnOffBonusUI(typeBonus, value, isEnemy);
    /// <summary>Shows the hero's level. <paramref name="level"/> counts from 0; players see it counted from 1.</summary>
    public void SetLevelPlayer(int level, bool isEnemy) => controlUI.SetTextLevel(level + 1, isEnemy);
    public void SetEventCoin(int eventCoin) => controlUI.SetEventCoin(eventCoin);
    public void SetGoNext(bool value) => controlUI.SetGoNext(value);
    public void SetCheckPointPlayer(int indexPoint) => controlUI.SetCheckPoint(indexPoint);
    public void SetCoolDownInputDash(float timeCoolDown) => controlUI.SetCoolDownDash(timeCoolDown);
    public void SetCoolDownSkill(int indexSkill, float timeCoolDown) => controlUI.SetCoolDownSkill(indexSkill, timeCoolDown);

    public void OnLevelUp()
    {
        SetLevelPlayer(mController.Level.Lv, mController.isEnemy);
        Effects.Show("level_up", default, on: mController.transformPosAnim ?? mController.Object);
        Stage.Service<Sound>().PlayOnce("level_up");
    }

    /// <summary>Reddens the edges of the screen until <see cref="HurtTime"/> seconds after the last hit.</summary>
    public void GetHurtPlayer()
    {
        CancelTimer(nameof(HideBloodHurt));
        controlUI.ShowBloodHurt(true);
        After(HurtTime, HideBloodHurt);
    }

    void HideBloodHurt() => controlUI.ShowBloodHurt(false);

    protected void LoadSkills()
    {
        var icons = new Sprite?[Skills];
        for (int i = 0; i < Skills; i++) icons[i] = SkillIcon(i);
        controlUI.LoadSkills(icons);
    }

    // ---- pause and the back key

    public virtual void PauseGame()
    {
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        controlUI.OpenSetting();
        UtilityGame.PauseGame();
    }

    public void ResumeGame()
    {
        SoundManager.Instance.PlayAudioSE(TypeSoundSE.ClickButton);
        controlUI.CloseSetting();
        UtilityGame.UnPauseGame();
    }

    protected virtual void CheckEscape()
    {
        if (!isFinishGame) controlUI.BackWindow(this);
        else if (!controlUI.BackAtEnd() && canBackToMenu) BackFromEnd();
    }

    void OnMinimised() => OnApplicationPause(true);

    /// <summary>Pauses the match when the window is minimized.</summary>
    public void OnApplicationPause(bool pause)
    {
        if (pause && !isFinishGame && !ModeManager.Instance.IsFightingMode && Time.Scale > 0 && !IsTutorialPlaying)
            PauseGame();
    }
}

using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>What a match tells the screen around it. Every member may be left out: a match also runs without a screen.
/// Its owner registers the template <see cref="MatchScene.HudPath"/> + the name of the scene.</summary>
public interface IMatchHud
{
    /// <summary>Everything may have changed: look at <see cref="ManagerModeBase.Instance"/>.</summary>
    void UpdateUI() { }

    // ---- during the fight

    void SetValueEXPProcess(float percent, bool isEnemy) { }
    void SetTextLevel(int level, bool isEnemy) { }
    void OnOffBonusUI(TypeBonusInMap typeBonus, bool value, bool isEnemy) { }
    void SetEventCoin(int eventCoin) { }
    /// <summary>The time that is left, or that has passed where there is no limit.</summary>
    void SetTimeOverState(int minutes, int seconds) { }
    void ShowAutoRemainingTime(int secondsPlayed) { }
    /// <summary>The red edges of the picture.</summary>
    void ShowBloodHurt(bool show) { }
    /// <summary>The way to the next section is free.</summary>
    void SetGoNext(bool show) { }
    /// <summary>The hero has reached this section, counted from 0.</summary>
    void SetCheckPoint(int index) { }
    /// <summary>What both wheels of the theatre have drawn; none takes it away.</summary>
    void ShowDraw(TypeLevelMap fight, TypeLevelMap prize) { }
    void SetCoolDownDash(float seconds) { }
    void SetCoolDownSkill(int index, float seconds) { }
    /// <summary>The buttons of the skills that the hero has; null ones are locked.</summary>
    void LoadSkills(IReadOnlyList<Sprite?> icons) { }
    /// <summary>Off while the last blow is shown slowly.</summary>
    void LockTouch(bool locked) { }
    void EnableAutoMode() { }
    void DisableAutoMode() { }
    void CheckAuto() { }

    // ---- windows

    /// <summary>An open note is closed; otherwise the pause begins or ends.</summary>
    void BackWindow(ManagerModeBase match)
    {
        if (Time.Scale == 0) match.ResumeGame(); else match.PauseGame();
    }

    void OpenSetting() { }
    void CloseSetting() { }
    void SetValueWinLose(DataWinLose data) { }
    void OpenWinLoseDialog() { }
    void CloseWinLoseDialog() { }
    /// <summary>Offers to go on; it answers with <see cref="ManagerModeBase.RevivePlayer"/>, ReviveVideo or NoRevive. False: nobody can be asked.</summary>
    bool OpenContinue(string note, bool byGem, bool byVideo, int gem) => false;
    /// <summary>The back key after the end of the match. False: no window had a use for it.</summary>
    bool BackAtEnd() => false;
    void OpenBonus(List<ItemRangeAndRate> prizes) { }
    void OpenUnlockHero(int heroId) { }
    void OpenStronger() { }
    /// <summary>One more wheel after the last round; it answers with RewardSpin or UnLuckySpin.</summary>
    void OpenPanelSpin() { }
    /// <summary>What the wheel has made of the run. Closing it leads to the menu.</summary>
    /// <param name="factor">0 is bad luck.</param>
    void OpenPanelSpinReward(int factor, IReadOnlyList<Item> won) { }
    /// <summary>Hides everything behind the next scene.</summary>
    void TurnOnLoading() { }
    /// <summary>The picture of the first match of all pales, 0 to 1.</summary>
    void ShowTrialFade(float alpha) { }
    void ShowTrialWords(bool isWon) { }
}

/// <summary>Nobody looks.</summary>
sealed class NoHud : IMatchHud;

/// <summary>How a match ended, for the window that tells it.</summary>
public abstract record DataWinLose
{
    /// <summary>He has never got so far: to come there again is no news.</summary>
    public bool IsNewBest { get; init; }
}

/// <summary>A stage or a raid. Times are in seconds.</summary>
public sealed record DataWinLosePVE(bool isWin, int numberStar, int playTime, int bestTime) : DataWinLose;

/// <summary>A run through the waves, which always ends the same way. Times are in seconds.</summary>
public sealed record DataWinLoseSurvival(int playTime, int bestTime) : DataWinLose;

/// <summary>A run through the rounds of the wheel.</summary>
public sealed record DataWinLoseTrickMode(int round, int bestRound) : DataWinLose;

using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>What a match shows on its HUD. Every member is optional: a match also runs without a HUD. The HUD is registered as the template <see
/// cref="MatchScene.HudPath"/> + the name of the scene.</summary>
public interface IMatchHud
{
    /// <summary>Updates everything from <see cref="ManagerModeBase.Instance"/>.</summary>
    void UpdateUI() { }

    // ---- during the fight

    void SetValueEXPProcess(float percent, bool isEnemy) { }
    void SetTextLevel(int level, bool isEnemy) { }
    void OnOffBonusUI(TypeBonusInMap typeBonus, bool value, bool isEnemy) { }
    void SetEventCoin(int eventCoin) { }
    /// <summary>Shows the time that is left, or the elapsed time in modes without a time limit.</summary>
    void SetTimeOverState(int minutes, int seconds) { }
    void ShowAutoRemainingTime(int secondsPlayed) { }
    /// <summary>Shows or hides the red edges of the screen.</summary>
    void ShowBloodHurt(bool show) { }
    /// <summary>Shows whether the way to the next section is open.</summary>
    void SetGoNext(bool show) { }
    /// <summary>Called when the hero enters a section, counted from 0.</summary>
    void SetCheckPoint(int index) { }
    /// <summary>Shows the results of the two wheels of trick mode. <see cref="TypeLevelMap.None"/> hides a result.</summary>
    void ShowDraw(TypeLevelMap fight, TypeLevelMap prize) { }
    void SetCoolDownDash(float seconds) { }
    void SetCoolDownSkill(int index, float seconds) { }
    /// <summary>Sets the icons of the skill buttons; null locks the button.</summary>
    void LoadSkills(IReadOnlyList<Sprite?> icons) { }
    /// <summary>Locks the controls while the last hit is shown in slow motion.</summary>
    void LockTouch(bool locked) { }
    void EnableAutoMode() { }
    void DisableAutoMode() { }
    void CheckAuto() { }

    // ---- windows

    /// <summary>Handles the back key during the match: closes an open message, otherwise pauses or resumes.</summary>
    void BackWindow(ManagerModeBase match)
    {
        if (Time.Scale == 0) match.ResumeGame(); else match.PauseGame();
    }

    void OpenSetting() { }
    void CloseSetting() { }
    void SetValueWinLose(DataWinLose data) { }
    void OpenWinLoseDialog() { }
    void CloseWinLoseDialog() { }
    /// <summary>Offers a revival. The answer calls <see cref="ManagerModeBase.RevivePlayer"/>, <see cref="ManagerModeBase.ReviveVideo"/> or <see
    /// cref="ManagerModeBase.NoRevive"/>. Returns false if the offer can't be shown.</summary>
    bool OpenContinue(string note, bool byGem, bool byVideo, int gem) => false;
    /// <summary>Handles the back key after the end of the match. Returns false if no window has used it.</summary>
    bool BackAtEnd() => false;
    void OpenBonus(List<ItemRangeAndRate> prizes) { }
    void OpenUnlockHero(int heroId) { }
    void OpenStronger() { }
    /// <summary>Opens the last wheel of trick mode. Its result calls <see cref="ManagerTrickMode.RewardSpin"/> or <see
    /// cref="ManagerTrickMode.UnLuckySpin"/>.</summary>
    void OpenPanelSpin() { }
    /// <summary>Shows the rewards after the last wheel. Closing the window returns to the menu.</summary>
    /// <param name="factor">Factor of the rewards; 0 if they are lost.</param>
    void OpenPanelSpinReward(int factor, IReadOnlyList<Item> won) { }
    /// <summary>Covers the screen until the next scene is loaded.</summary>
    void TurnOnLoading() { }
    /// <summary>Fades the picture out at the end of the tutorial match, from 0 to 1.</summary>
    void ShowTrialFade(float alpha) { }
    void ShowTrialMessage(bool isWon) { }
}

/// <summary>A HUD that shows nothing.</summary>
sealed class NoHud : IMatchHud;

/// <summary>The result of a match, for the result window.</summary>
public abstract record DataWinLose
{
    /// <summary>True if the previous record was exceeded. Reaching it again doesn't count.</summary>
    public bool IsNewBest { get; init; }
}

/// <summary>Result of a stage or a raid. Times are in seconds.</summary>
public sealed record DataWinLosePVE(bool isWin, int numberStar, int playTime, int bestTime) : DataWinLose;

/// <summary>Result of survival mode. Times are in seconds.</summary>
public sealed record DataWinLoseSurvival(int playTime, int bestTime) : DataWinLose;

/// <summary>Result of trick mode.</summary>
public sealed record DataWinLoseTrickMode(int round, int bestRound) : DataWinLose;

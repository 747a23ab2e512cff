using Krelo.Combat;
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Modes;

/// <summary>The fight itself: its clock, and the health that both heroes lose over time.</summary>
public partial class ManagerPVPMode
{
    const float LastPercent = 0.01f;

    public PlayerController? stronger, weaker;
    public int stepWeaker, stepStronger;
    public int stepTimeWeaker, stepTimeStronger;
    public float lostFirstWeaker, lostStepWeaker, lostFirstStronger, lostStepStronger;

    public void StartBattle()
    {
        if (isGameFinished || isStarted) return;
        InitRulesPvp();
        StrengthOfHeroes();
        (stepWeaker, stepStronger) = (0, 0);
        isStarted = mController.isControl = eController!.isControl = true;
        if (!Hub.isTest)
        {
            After(stepTimeWeaker, UpdateHpWeaker, stepTimeWeaker);
            After(stepTimeStronger, UpdateHpStronger, stepTimeStronger);
        }
        After(1, TimeCountOver, every: 1);
    }

    public void InitRulesPvp()
    {
        var rules = Data.managerPvpData.listRulesPvpData;
        Read(rules[1], out stepTimeWeaker, out lostFirstWeaker, out lostStepWeaker);
        Read(rules[0], out stepTimeStronger, out lostFirstStronger, out lostStepStronger);

        static void Read(RulesPVPData rule, out int time, out float first, out float step)
        {
            time = Math.Max(1, rule.timeStepLostHp);
            first = rule.valueLostHpFirst;
            step = rule.valueLostHpStep;
        }
    }

    // ---- comparing the heroes

    public void StrengthOfHeroes() => (stronger, weaker) = IsPlayerStronger() ? (mController, eController) : (eController, mController);

    public bool IsPlayerStronger() => GetPointPlayer(mController) >= GetPointPlayer(eController!);

    public float GetPointPlayer(PlayerController pController)
    {
        var stat = pController.stat;
        return stat.health.GetFinal() + 40 * stat.physicalDamage.FinalValue + 20 * stat.physicalDefense.FinalValue;
    }

    // ---- loss of health over time

    public void UpdateHpWeaker() => MinusHealth(weaker!.stat.health, lostFirstWeaker, lostStepWeaker, stepWeaker++);
    public void UpdateHpStronger() => MinusHealth(stronger!.stat.health, lostFirstStronger, lostStepStronger, stepStronger++);

    /// <summary>Takes a share of the maximum health that grows with each step. The last 1 % is never taken.</summary>
    public void MinusHealth(Health health, float firstPercent, float stepPercent, int step)
    {
        float percent = health.Hp / MathF.Max(1, health.GetFinal());
        if (health.Controller is PlayerController { IsInvincialTime: true } || health.Hp <= 1 || percent <= LastPercent)
            return;
        float share = Math.Min(percent - LastPercent, firstPercent + step * stepPercent);
        health.MinusPercent(share);
        controlUIPVP?.ShowTimeTaken(share, health.Controller == eController);
    }

    /// <summary>Called every second.</summary>
    public void TimeCountOver()
    {
        if (isGameFinished) return;
        TotalTimePlay++;
        int left = Math.Max(0, TimeGameOver - TotalTimePlay);
        controlUI.SetTimeOverState(left / 60, left % 60);
        if (left > 0) return;
        Log.Info("TimeOver");
        TimeOver();
    }

    /// <summary>Ends the duel when the time is over. The hero with the larger share of his health wins; a draw counts as lost.</summary>
    public void TimeOver()
    {
        float mine = mController.stat.health.GetPercent(), theirs = eController!.stat.health.GetPercent();
        isDraw = mine == theirs;
        GameOver(mine > theirs);
    }

    /// <summary>True if the time ran out while both had the same share of health.</summary>
    public bool isDraw { get; private set; }

    // ---- giving up

    /// <summary>True if the player has given up the duel.</summary>
    protected bool HasGivenUp { get; private set; }

    /// <summary>A duel can't be paused. The pause button and the back key ask whether the player gives up.</summary>
    public override void PauseGame()
    {
        if (!isGameFinished && !PopupManager.Instance.IsNotificationOpening)
            PopupManager.Instance.OpenNotification(UtilityGame.QuitPVP, GiveUp, isYesNo: true);
    }

    void GiveUp()
    {
        HasGivenUp = !isGameFinished;
        GameOver(isEnemy: false);
    }

    protected override void CheckEscape()
    {
        if (isGameFinished) base.CheckEscape();
        else if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.CloseNotificationPopUp();
        else PauseGame();
    }
}

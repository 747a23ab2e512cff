using Krelo.Combat;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.MatchUi;

/// <summary>Fills the result window of a duel.</summary>
public sealed class ControlUIWinLosePVP : Component
{
    const int MessageCount = 6, PotionsMessage = 4, UnscratchedMessage = 1;
    /// <summary>The message that the hero is hardly scratched needs at least this share of his health.</summary>
    const float Unscratched = 0.85f;
    /// <summary>After a defeat: with at least Clear of his health left, the rival didn't win by potions; below Close the duel was close. Stronger is the ratio
    /// of battle power that is mentioned as a reason.</summary>
    const float Clear = 0.35f, Close = 0.15f, Stronger = 1.1f;

    public DuelResultView View { get; private set; } = null!;

    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate()
    {
        View = Object.Add<DuelResultView>(v => v.Build());
        View.Home.Clicked += ControlUIPVP.HoneClick;
        View.Again.Clicked += ControlUIPVP.NextClick;
    }

    /// <summary>Returns a random message for a win.</summary>
    public static string WinMessage()
    {
        int word = RandNumber.Random(0, MessageCount);
        if (word == UnscratchedMessage && (ManagerModeBase.Instance?.mController.stat.health.GetPercent() < Unscratched
            || ManagerModeBase.Instance is ManagerPVEMode { canReviveGemOver: false }))
            word++;
        return HudText.Of("victory_" + word);
    }

    /// <summary>Returns the message for the result window. After a defeat it tells how close the duel was, or why the rival has won: his strength, or more
    /// potions. A player who has given up mostly gets a random one.</summary>
    public static string ResultMessage(ManagerPVPMode duel, bool isWin)
    {
        if (duel.isDraw) return HudText.Of("duel_draw");
        if (isWin) return WinMessage();
        bool gaveUp = !duel.mController.isDead && duel.TotalTimePlay < ManagerPVPMode.TimeGameOver;
        if (!gaveUp && duel.eController?.stat.health.GetPercent() is < Close and var left)
            return HudText.Of("defeat_close", MathF.Ceiling(left * 100));
        if (!gaveUp && duel.eController?.stat.health.GetPercent() >= Clear) return DefeatReason(duel);
        if (duel.eController?.healingPotions > duel.mController.healingPotions) return HudText.Of("defeat_" + PotionsMessage);
        return gaveUp ? HudText.Of("defeat_" + (PotionsMessage + RandNumber.Random(1, MessageCount)) % MessageCount) : DefeatReason(duel);
    }

    static string DefeatReason(ManagerPVPMode duel)
    {
        float mine = Hub.GetBattlePoint(duel.dataHero), theirs = Hub.GetBattlePoint(duel.dataEnemy);
        if (theirs > mine * Stronger) return HudText.Of("defeat_power", UtilityGame.ConvertKMT(theirs), UtilityGame.ConvertKMT(mine));
        if (duel.mController.lostToSkills > duel.mController.lostToHits) return HudText.Of("defeat_skills");
        return HudText.Of(HeroKind.Of(duel.dataEnemy.h).Weapon == TypeAttack.Shoot ? "defeat_shots" : "defeat_blows");
    }

    public void UpdateWinLose(DataWinLosePVP data)
    {
        var duel = (ManagerPVPMode)ManagerModeBase.Instance!;
        bool isWin = data.isWin;
        int before = Math.Max(0, data.currentElo + (isWin ? -data.rewardElo : data.rewardElo));
        View.ShowNames(data.name, data.level + 1, duel.nameEnemy, duel.levelEnemy);
        View.Show(isWin, duel.dataHero, duel.dataEnemy, before, Math.Max(0, data.currentElo), ResultMessage(duel, isWin));
        ShowBet(data);
        View.ShowRecord(HudText.Of("duels_record", data.battleCount, Numerals.Decimal(data.winRating * 100, "0.0")));
        View.ShowStreak(StreakText(data, duel.streakBefore));
        View.ShowCoins(data.eventCoin);
        if (data.soulBet > 0) LogBet(isWin, "Soul", data.soulBet);
        if (data.goldBet > 0) LogBet(isWin, "Gold", data.goldBet);
    }

    void ShowBet(DataWinLosePVP data)
    {
        float share = data.isWin ? 1 : Hub.dataPlayerCreated.RatioBetLose;
        string Changed(int bet) => (int)(share * bet) is > 0 and var value ? UtilityGame.FormatNumber(value) : "";
        View.ShowBet(data.isWin, UtilityGame.ConvertKMT((float)data.gold), Changed(data.goldBet), UtilityGame.ConvertKMT((float)data.soul),
            Changed(data.soulBet));
    }

    static string StreakText(DataWinLosePVP data, int before)
    {
        if (!data.isWin) return before > 0 ? HudText.Of("streak_over", before) : "0";
        return data.rewardStreak == 0 && Hub.currentDataPlayer is { SoulStreak: >= UtilityGame.MAX_SOUL_STREAK_WEEK } ? HudText.Of("streak_full", data.streak)
            : HudText.Of("streak_pays", data.streak, $":soul: {data.rewardStreak}");
    }

    static void LogBet(bool isWin, string what, int value)
    {
        var names = FireBaseManager.Instance;
        AnalyticManager.Instance.LogEventUserBehaviour(isWin ? names.EventWinPVPBet : names.EventLosePVPBet, what, value);
    }
}

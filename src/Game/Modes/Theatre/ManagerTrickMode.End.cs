using Krelo.Data;
using Krelo.Engine;
using Krelo.Online;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>The end of the match, and the last wheel, which multiplies the rewards.</summary>
public sealed partial class ManagerTrickMode
{
    const int RoundPoints = 1_000_000, MaxSeconds = 100_000;

    /// <summary>Returns the points for the leaderboard: more rounds rank higher, then a shorter time.</summary>
    public static int PointsOf(int round, int seconds) => round * RoundPoints + Math.Clamp(MaxSeconds - seconds, 0, MaxSeconds);

    /// <summary>Whether the round counts as a record. A player who starts at a new high round must win it first.</summary>
    bool CountsAsRecord => Round > firstRound || firstRound <= Math.Max(1, bestBefore);

    protected override void SaveLoss()
    {
        base.SaveLoss();
        if (Hub.currentDataPlayer is { } record)
        {
            if (CountsAsRecord) record.roundBestTrickMode = Math.Max(record.roundBestTrickMode, Round);
            if (Round > record.skipRoundTrickMode)         // only new rounds improve the next shortcut
            {
                (record.skipRoundTrickMode, record.skipTimeTrickMode) = (Round, TotalTimePlay);
                // this match may have started beyond the stored round and ended at once
                record.skipGoldTrickMode = Math.Max(record.skipGoldTrickMode, goldEndGame - SceneData.skippedRewards.Gold);
                record.skipSoulTrickMode = Math.Max(record.skipSoulTrickMode, gemEndGame);
                record.skipExpTrickMode = Math.Max(record.skipExpTrickMode, expEndGame - SceneData.skippedRewards.Exp);
            }
            Hub.SaveDataPlayer();
        }
        SaveBonusPlayer();
        new FightEnd(TypeMode.TrickMode, IsWin: false) { Score = CountsAsRecord ? (RankType.TrickMode, PointsOf(Round, TotalTimePlay), 0) : null }.Report();
        AnalyticManager.Instance.LogEventUserBehaviour("Trick_Lose", Round, Hub.HeroLv.Lv);
    }

    protected override void LoseGame()
    {
        canBackToMenu = true;
        Map.SpawnPoint.StopSpawn();
        UtilityGame.PauseGame();
        SoundManager.Instance.PlayJingle("defeat");
        Stage.Service<Sound>().PlayOnce("curtain_close");
        isClaimSpin |= !Winnings(1).Exists(thing => thing.value > 0);              // no wheel without anything to multiply
        controlUI.SetValueWinLose(new DataWinLoseTrickMode(Round,
            Hub.currentDataPlayer?.roundBestTrickMode ?? Round) { IsNewBest = CountsAsRecord && Round > bestBefore });
        controlUI.OpenWinLoseDialog();
        Hub.CheckLevelUp();
        ShowAdmod();
    }

    // ---- last wheel

    public override void OpenSpin()
    {
        if (isClaimSpin || isLockChange) return;
        controlUI.OpenPanelSpin();
        AnalyticManager.Instance.LogEventUserBehaviour("Click_Other", "Spin_Trick");
    }

    /// <summary>Returns the slot of the wheel for a random number from 0 to the sum of the slots' weights.</summary>
    public static int DrawSlot(IReadOnlyList<ItemSpinLuckyTrickModeData> slots, float draw)
    {
        float sum = 0;
        for (int i = 0; i < slots.Count; i++)
            if ((sum += slots[i].rate) > draw) return i;
        return 0;
    }

    /// <summary>Multiplies the rewards of the match. They were paid once already, so only the difference is added.</summary>
    public void RewardSpin(int bonus)
    {
        if (isClaimSpin) return;
        isClaimSpin = true;
        var won = Winnings(bonus);
        for (int i = 1; i < bonus; i++)
        {
            Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, ValueChecking.CheckedAdd(goldEndGame, bonusGold), save: false);
            Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, ValueChecking.CheckedAdd(gemEndGame, bonusSoul), save: false);
            foreach (var kind in multipliedKinds)
                foreach (var (id, count) in resourceAccessory.GetValueOrDefault(kind) ?? [])
                    Wallet.AddResource(kind, id, count, save: false);
        }
        Hub.SaveDataPlayerCreated();
        controlUI.OpenPanelSpinReward(bonus, won);
        AnalyticManager.Instance.LogEventUserBehaviour("Spin_TrickMode", bonus);
    }

    static readonly TypeResources[] multipliedKinds = [TypeResources.Recipes, TypeResources.Materials];

    /// <summary>Returns the rewards of the match, multiplied by <paramref name="bonus"/>.</summary>
    public List<Item> Winnings(int bonus) =>
    [
        new(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)Math.Min(int.MaxValue, (long)goldEndGame * bonus)),
        new(TypeResources.Resources, (int)TypeResourcesValue.Soul, (int)Math.Min(int.MaxValue, (long)gemEndGame * bonus)),
        .. from kind in multipliedKinds from thing in resourceAccessory.GetValueOrDefault(kind) ?? [] select new Item(kind, thing.Key, thing.Value * bonus),
    ];

    /// <summary>Takes everything in the purse away. The hero keeps his experience.</summary>
    public void UnLuckySpin()
    {
        if (isClaimSpin) return;
        isClaimSpin = true;
        LosePurse();
        Hub.SaveDataPlayerCreated();
        controlUI.OpenPanelSpinReward(0, []);
        AnalyticManager.Instance.LogEventUserBehaviour("Spin_TrickMode", 0);
    }

    // ---- leaving

    public override TypeEventScene EntryWindow => TypeEventScene.OpenTrickMode;
    public override void ReplayGame() => LeaveFor(EntryWindow);

    // without gold there is no last wheel to announce
    protected override string GiveUpQuestion => goldEndGame > 0 ? "do_you_want_to_surrender" : "leave_theatre_early";

    public override void OnClickGift()
    {
        if (isLockChange || isClaimGift) return;
        controlUI.OpenBonus([.. Data.generalGameData.listDataTrickModeVideoReward.Select(row => row.At(Round))]);
    }
}

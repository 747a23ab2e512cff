using System.Numerics;
using Krelo.Ai;
using Krelo.Data;
using Krelo.Online;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Survival mode: more and more enemies appear and grow stronger. It ends when the hero is defeated or too many enemies are on the field.</summary>
public sealed partial class ManagerSurvivalMode : ManagerFieldMode
{
    public const string Land = "paperwhite";
    const float Width = 17;

    /// <summary>Lets a match start at the time that an earlier one has reached, and holds the rewards of that match.</summary>
    public sealed class Shortcut
    {
        public bool isUsedSkip;
        public int skipTime, skipGold, skipSoul, skipExp;
    }

    public static Shortcut Skip => SceneData.skipSurvival;

    public int enemyOverNumber = 75;
    public float rateSpecialMonster = 0.03f;

    bool isNewBest;

    protected override TypeMode Mode => TypeMode.SurvivalMode;
    /// <summary>Difficulty that decides the item drops. It rises with the elapsed time.</summary>
    public override TypeLevelMap LevelMap => UtilityGame.GetTypeLevelMap(difficult);

    // ---- setup

    protected override void LoadSceneData()
    {
        base.LoadSceneData();
        bestTime = SceneData.bestTimeSurvival;
        var rules = Data.dataSurvivalMechanic;
        enemyOverNumber = rules.enemyOverNumber;
        rateSpecialMonster = rules.rateSpecialMonster;
    }

    protected override void InitBattleTime() => TotalTimePlay = Skip.isUsedSkip ? Math.Max(0, Skip.skipTime) : 0;

    protected override ManagerMapBase BuildField() => MapBuilder.BuildField<ManagerMapSurvival, ManagerSurvivalSpawnEnemy>(Land, Engine.TimeOfDay.Evening, Width);

    protected override void InitPoolEnemy()
    {
        InitListIdEnemies();
        if (Skip.isUsedSkip) InitSkipBattle();
    }

    /// <summary>Enemies always have their stats of the Normal difficulty; only the elapsed time makes them stronger.</summary>
    public override DataGameDifficult GetGameDifficult() => dataGameDifficult ??= Data.listDataGameDifficult.ElementAtOrDefault(1) ?? new();

    protected override void OnStart()
    {
        base.OnStart();
        AnalyticManager.Instance.LogScenceTitle("Game Servival Mode");
        Run(SpawnEnemies());
        if (Skip.isUsedSkip) AddCredited(TypeResourcesValue.Gold, Math.Max(0, Skip.skipGold));
        this.RegisterListener(EventID.SpawnEnemy, (_, _) => IncreaseCountEnemies());
        this.RegisterListener(EventID.KillEnemy, (_, enemy) =>
        {
            CountEnemiesInMap--;
            DropSoul((EnemyController)enemy!);
        });
    }

    // ---- limit of enemies on the field

    void IncreaseCountEnemies()
    {
        CountEnemiesInMap++;
        CheckLoseGame();
    }

    public void CheckLoseGame()
    {
        if (isFinishGame || CountEnemiesInMap < enemyOverNumber) return;
        typeGameOver = TypeGameOver.EnemiesOver;
        GameOver(isEnemy: false);
    }

    public override void DropSoul(EnemyController enemy)
    {
        if (Data.dataSurvivalMechanic.rateDropSoul > RandNumber.Random01()) base.DropSoul(enemy);
    }

    // ---- end of the match

    public override void GameOver(bool isEnemy)
    {
        if (isFinishGame) return;
        base.GameOver(isEnemy);
        AnalyticManager.Instance.LogEventUserBehaviour(FireBaseManager.Instance.EventSurvivalPlay, typeGameOver, TotalTimePlay / 60);
    }

    protected override void SaveLoss()
    {
        base.SaveLoss();
        var prize = GetBonus();
        (bonusGold, bonusSoul) = ((int)prize.X, (int)prize.Y);
        AnalyticManager.Instance.LogEndSurvival(TotalTimePlay / 60);
        isNewBest = TotalTimePlay > bestTime;
        UpdateBestTime(TotalTimePlay);
        UpdateDataSkip(TotalTimePlay, goldEndGame - Math.Max(0, Skip.skipGold), gemEndGame, expEndGame);
        SaveBonusPlayer();
        new FightEnd(TypeMode.SurvivalMode, IsWin: false) { Score = (RankType.Survival, TotalTimePlay, 0) }.Report();
    }

    protected override void LoseGame()
    {
        UtilityGame.PauseGame();
        SoundManager.Instance.PlayJingle("defeat");
        controlUI.SetValueWinLose(new DataWinLoseSurvival(TotalTimePlay, bestTime) { IsNewBest = isNewBest });
        controlUI.OpenWinLoseDialog();
        Hub.CheckLevelUp();
        ShowAdmod();
    }

    /// <summary>Returns gold and souls for the survived time.</summary>
    public Vector2 GetBonus() => Data.survivalPrize.GetPrize(TotalTimePlay);

    void UpdateBestTime(int totalTime)
    {
        if (bestTime < totalTime)
        {
            bestTime = totalTime;
            if (Hub.currentDataPlayer is { } record) record.timeBestSurvival = new(totalTime / 60, totalTime % 60);
        }
    }

    /// <summary>Stores where the next shortcut starts, unless an earlier match has lasted longer. Its rewards don't include those of a shortcut that this match
    /// has used.</summary>
    static void UpdateDataSkip(int time, int gold, int soul, int exp)
    {
        if (Hub.currentDataPlayer is not { } record || time <= record.skipTime) return;
        record.skipTime = time;
        record.skipGold = gold;
        record.skipSoul = soul;
        record.skipExp = exp;
        Hub.SaveDataPlayer();
    }

    public override void OnClickGift()
    {
        if (isLockChange || isClaimGift) return;
        controlUI.OpenBonus([.. Data.generalGameData.listDataSurvivalVideoReward.Select(row => row.At(TotalTimePlay / Math.Max(1, row.timeIncrease)))]);
    }

    protected override string GiveUpQuestion => "leave_the_night";
    public override TypeEventScene EntryWindow => TypeEventScene.OpenSurvival;
    public override void ReplayGame() => LeaveFor(EntryWindow);
}

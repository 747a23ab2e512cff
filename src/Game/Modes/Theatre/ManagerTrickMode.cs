using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Modes;

/// <summary>Trick mode: when the hero hits the lever, two wheels draw the difficulty and the reward of the next round, and the enemies swap their stats. It
/// goes on until the hero is defeated or gives up.</summary>
public sealed partial class ManagerTrickMode : ManagerFieldMode
{
    public const string Land = "lantern-theatre";
    const float Width = 15.5f, Pause = 0.7f, HintDelay = 1.5f;
    /// <summary>Potions in the order of the drop table, whose last slot is the poisoned one.</summary>
    static readonly TypeBonusInMap[] cups = [TypeBonusInMap.Atk, TypeBonusInMap.Def, TypeBonusInMap.HP, TypeBonusInMap.Speed];

    TheatreSet set = null!;
    TheatreLever lever = null!;
    float secondsWaited;
    int bestBefore, firstRound;

    /// <summary>The current or next round, counted from 1.</summary>
    public int Round { get; private set; } = 1;
    /// <summary>The results of both wheels. They are None before the first round.</summary>
    public TypeLevelMap difficult, difficultGold;

    protected override TypeMode Mode => TypeMode.TrickMode;
    /// <summary>Halved, because the strong enemies of this mode would give experience much faster than other modes.</summary>
    protected override float ExpShare => 0.5f;
    public override TypeLevelMap LevelMap => difficult;
    static ManagerMapTrickMode Map => (ManagerMapTrickMode)ManagerMapBase.Instance;

    // ---- setup

    protected override ManagerMapBase BuildField()
    {
        var map = MapBuilder.BuildField<ManagerMapTrickMode, ManagerTrickModeSpawnEnemy>(Land, TimeOfDay.Day, Width);
        var place = new SceneObject("set", map.Object) { Position = new(Width / 2, 0) };
        set = place.Add<TheatreSet>(s => s.Build());
        set.Ticked += () => Stage.Service<Sound>().PlayOnce("wheel_tick");
        var box = new SceneObject("lever box", set.Lever.Object) { Tag = "Trap", Layer = CollisionLayers.Characters };
        // wide enough for the arrows of an archer who stands right before it
        box.Add<BoxShape>(s =>
        {
            s.Size = new(2.6f, 2);
            s.Offset = new(0, 1);
            s.IsTrigger = true;
        });
        lever = box.Add<TheatreLever>(l => l.Figure = set.Lever);
        map.posStartPlayer.X = 1.9f;                       // beside the lever
        return map;
    }

    protected override void InitBattleTime()
    {
        var record = Hub.currentDataPlayer;
        bool goesOn = SceneData.isSkipTrickMode && record != null;
        bestBefore = record?.roundBestTrickMode ?? 0;
        int power = Hub.GetBattlePoint(dataHero);
        (Round, TotalTimePlay) = goesOn ? (ShortcutFor(power, record!), record!.skipTimeTrickMode) : (FirstRoundFor(power), 0);
        firstRound = Round;
    }

    protected override void OnStart()
    {
        base.OnStart();
        AnalyticManager.Instance.LogScenceTitle("Game Trick Mode");
        Stage.Service<Sound>().PlayOnce("curtain_open");
        Map.finishRound += FinishRound;
        lever.setupSpin += StartSpin;
        AddCredited(TypeResourcesValue.Gold, SceneData.skippedRewards.Gold);
        GrowEXPGet(SceneData.skippedRewards.Exp);
        this.RegisterListener(EventID.KillEnemy, (_, enemy) => DropSoul((EnemyController)enemy!));
        set.ShowRound(Round);
        controlUI.ShowDraw(TypeLevelMap.None, TypeLevelMap.None);
        PreloadRound();
    }

    /// <summary>Points at the lever if the hero waits. A hero on auto-attack finds no enemy to attack there, so the lever is pulled for him.</summary>
    protected override void UpdateMode(long time)
    {
        base.UpdateMode(time);
        secondsWaited = lever.singleTrigger && !isFinishGame ? secondsWaited + Time.Delta : 0;
        set.PointAtLever(secondsWaited >= HintDelay);
        if (secondsWaited >= HintDelay && mController.autoController.isAutoAttack) lever.Pull();
    }

    // ---- wheels

    void StartSpin()
    {
        set.ShowRound(0);
        set.Cabinet.Play(0, "open");
        ManagerStateCamera.Instance?.KeepInView(set.Cabinet.Object);            // the hero may be too far away to see it
        Stage.Service<Sound>().PlayOnce("cabinet_open");
        After(Pause, SpinMap);
    }

    void SpinMap()
    {
        if (isFinishGame) return;
        var rows = Data.spinDifficultMapData.data;
        var drawn = rows[RandNumber.Random(0, rows.Count)].type;
        TurnWheel(isPrize: false, drawn, () =>
        {
            difficult = drawn;
            dataGameDifficult = null;
            controlUI.ShowDraw(difficult, TypeLevelMap.None);
            After(Pause, SpinReward);
        });
    }

    void SpinReward()
    {
        if (isFinishGame) return;
        var rows = Data.spinDifficultRewardData.data;
        var drawn = rows[RandNumber.Random(0, rows.Count)].type;
        TurnWheel(isPrize: true, drawn, () =>
        {
            difficultGold = drawn;
            controlUI.ShowDraw(difficult, difficultGold);
            After(Pause, FinishSpin);
        });
    }

    void TurnWheel(bool isPrize, TypeLevelMap drawn, Action then)
    {
        const float seconds = 1.6f;
        const int rounds = 2;
        set.ShowWheel(isPrize);
        set.Turn(MapLevelManager.Instance.GetTypeMapIndex(drawn), seconds, rounds, () =>
        {
            if (!isFinishGame) then();
        });
    }

    void FinishSpin()
    {
        if (isFinishGame) return;
        SoundManager.Instance.AudioFadeChange("trick_fight");
        set.HideWheel();
        ManagerStateCamera.Instance?.KeepInView(null);
        set.Cabinet.Play(0, "close");
        set.Cabinet.Add(0, "idle_open", loop: true);
        Stage.Service<Sound>().PlayOnce("cabinet_close");
        set.ShowRound(Round);
        PlayRound();
    }

    public override DataGameDifficult GetGameDifficult() => dataGameDifficult ??= RowOf(difficult);
    public override DataGameDifficult GetGameDifficultReward() => RowOf(difficultGold);
    static DataGameDifficult RowOf(TypeLevelMap level) => Data.listDataGameDifficult.ElementAtOrDefault(UtilityGame.GetTypeMapId(level)) ?? new();

    // ---- rounds

    void FinishRound()
    {
        if (isFinishGame) return;
        Round++;
        if (Hub.currentDataPlayer is { } record && Round > record.roundBestTrickMode)
        {
            record.roundBestTrickMode = Round;
            Hub.SaveDataPlayer();
        }
        Stage.Service<Sound>().PlayOnce("onward");
        After(Pause, NextRound);
    }

    void NextRound()
    {
        if (isFinishGame) return;
        SoundManager.Instance.AudioFadeChange("trick_wheel");
        controlUI.ShowDraw(TypeLevelMap.None, TypeLevelMap.None);
        set.ShowRound(Round);
        lever.SetupSpin();
        PreloadRound();
    }

    /// <summary>Jumps to a round. For the developer tools.</summary>
    public void CheatRound(int round) => set.ShowRound(Round = Math.Clamp(round, 1, 500));

    // ---- drops

    /// <summary>Drops a wrapped potion, which doesn't show whether it is poisoned.</summary>
    public override BonusInGame? DropBonus(Vector2 position, bool isPVP)
    {
        var table = Data.rateDropTrickMode;
        if (table.rate <= RandNumber.Random01()) return null;
        float draw = RandNumber.Random01();
        int slot = table.data.FindIndex(threshold => threshold > draw);
        if (slot < 0 || slot > cups.Length) return null;
        var cup = slot < cups.Length ? CreateBonus(cups[slot], position) : SmartPool.Instance.Spawn(Pickups.PoisonedCup, position).Get<BonusInGame>();
        if (slot == cups.Length) cup?.ThrowBonus();
        cup?.HideKind();
        return cup;
    }

    public override void DropSoul(EnemyController enemy)
    {
        if (Data.generalGameData.trickModePlayCondition.rateDropSoul > RandNumber.Random01())
            base.DropSoul(enemy);
    }
}

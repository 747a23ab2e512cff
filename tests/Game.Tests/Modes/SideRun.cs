using Krelo.Balance;
using Krelo.Core;
using Krelo.Data;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Plays the side modes with a simple AI and a hero who is as strong as the balance plans for his level.</summary>
sealed class SideRun(int seed) : MatchTestBase(seed)
{
    /// <summary>Levels of the hero, and the usual level of his equipment.</summary>
    static readonly (int Level, int Gear)[] usualGear = [(0, 0), (10, 5), (15, 8), (26, 10), (48, 14), (69, 20), (124, 35), (197, 60), (301, 94), (442, 142)];

    public static int GearAt(int level)
    {
        int next = Math.Max(1, Array.FindIndex(usualGear, row => row.Level >= level));
        var ((from, low), (to, high)) = (usualGear[next - 1], usualGear[next]);
        return low + (high - low) * (level - from) / (to - from);
    }

    /// <summary>Returns the skills and charms that a player usually has at this level.</summary>
    static Kit KitAt(int level)
    {
        lock (cachedKits)
        {
            if (cachedKits.Count == 0)
                cachedKits.AddRange(new Player(ObjectDataManager.Instance, seed: 1, PlayerSkill.Typical)
                    .Until(new(Curve.Difficulties - 1, StagePlan.Places - 1)).KitsByStage.Values.Select(kits => kits.Won));
            return cachedKits.MinBy(kit => Math.Abs(kit.Level - level))!;
        }
    }

    static readonly List<Kit> cachedKits = [];

    public T Enter<T>(NameScene scene, int hero, int level, int? gearLevel = null) where T : ManagerModeBase
    {
        var gear = gearLevel ?? GearAt(level);
        var kit = KitAt(level);
        DataSceneManager.Instance.dataPlayer = new()
            { h = hero, l = level, w = gear, a = gear, r = gear, v = gear, sl = [.. kit.Skills], al = [.. kit.Charms] };
        var load = stage.Scenes.Load(scene.ToString())!;
        Until(() => load.IsDone, 30);
        return (T)ManagerModeBase.Instance!;
    }

    /// <param name="powerUps">The power-ups that are used.</param>
    public ManagerSurvivalMode Night(int hero, int level, int? gearLevel = null, params bool[] powerUps)
    {
        DataSceneManager.Instance.SaveDataSurvival(powerUps, 1, 1, 0);
        return Enter<ManagerSurvivalMode>(NameScene.gameplayServivalMode, hero, level, gearLevel);
    }

    public ManagerTrickMode Theatre(int hero, int level)
    {
        DataSceneManager.Instance.SaveDataTrickMode([], 1, 1, 0);
        return Enter<ManagerTrickMode>(NameScene.gameplayTrickGameMode, hero, level);
    }

    /// <summary>Opens the last room of a raid that the hero's level unlocks.</summary>
    public ManagerRaidMode Raid(int raid, int hero, int level, int? gearLevel = null)
    {
        var set = DataSceneManager.Instance;
        var rooms = MapLevelManager.Instance.listRaidMap[raid].listMapState;
        int room = rooms.FindLastIndex(r => r.levelRequier <= level + 1);
        set.SaveDataRaid(rooms[room].typeMap, raid, room, 1, 1, 0);
        (set.idModeRaid, set.idStageRaid) = (raid, room);
        return Enter<ManagerRaidMode>(NameScene.gameplayRaidMode, hero, level, gearLevel);
    }

    /// <summary>Plays to the end and returns to the menu. Checks that the wallet got exactly the gold of the match.</summary>
    public void Play(ManagerModeBase match, float maxSeconds)
    {
        long before = ResourcesUtil.Instance.GetResourceGold();
        var fighter = new SideFighter(stage);
        Until(() =>
        {
            fighter.Play();
            return match.canBackToMenu;
        }, maxSeconds);
        int won = match.goldEndGame + match.bonusGold
            + match.Prize.Where(thing => thing is { type: TypeResources.Resources, id: (int)TypeResourcesValue.Gold }).Sum(thing => thing.value);
        match.BackMenu();
        match.BackMenu();                                  // a second press must not pay again
        Assert.Equal(won, ResourcesUtil.Instance.GetResourceGold() - before);
    }

    public void RunFor(float seconds, SideFighter fighter)
    {
        for (float t = 0; t < seconds; t += Engine.Clock.Tick)
        {
            fighter.Play();
            stage.Update();
        }
    }

    public int ComponentCount => stage.FindAll<Engine.Component>().Count;
    public SideFighter NewFighter() => new(stage);
}

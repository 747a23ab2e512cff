using System.Numerics;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Server;

namespace Krelo.Profile;

// The hero as an opponent of others, and generated opponents in case no player is found.
public sealed partial class GameManager
{
    /// <summary>Maximum power of a generated opponent, relative to the hero.</summary>
    const float MaxRelativePower = 1.08f;

    static int RequireLevelToUnlockPVP => Data.generalGameData.RequiredLevel(Feature.PVP);

    /// <summary>Snapshot of the selected hero for a match.</summary>
    public DataPlayerInGamePlay GetDataPlayerInGamePlay()
    {
        var record = currentDataPlayer ?? new();
        return new()
        {
            h = selectedHeroId,
            l = record.Level,
            w = record.itemWeapon.level,
            a = record.itemArmor.level,
            r = record.itemRing.level,
            v = record.itemVong.level,
            n = record.namePVP,
            e = Wallet.GetResourceEXP(),
            sn = record.activeSkinId,
            sl = [.. record.skillData.Where(skill => skill.isEquip).SelectMany(skill => new[] { skill.indexSkill * 100, skill.level })],
            al = GetCurrentAccessoryIdAndLevelEquipped(),
        };
    }

    /// <summary>Generates an opponent about as strong as the hero and with the same skills. The order of the random numbers must stay the same, so that a seed
    /// always gives the same opponent.</summary>
    public FindMatchingData GetBotFindMatching(string name)
    {
        var record = currentDataPlayer ?? new();
        var rival = new FindMatchingData
        {
            bc = Math.Max(0, record.BattleCount + RandNumber.Random(-10, 10)),
            el = record.EloLifeTime + 5 * RandNumber.Random(-10, 10),
            lv = Math.Clamp(HeroLv.Lv + RandNumber.Random(-5, 50), RequireLevelToUnlockPVP, UtilityGame.MAX_HERO_LEVEL),
            na = name,
            wr = RandNumber.Random(0.3f, 1f),
        };
        var (duels, won) = Rating.FewestDuels(rival.el, rival.bc);
        rival.bc = duels;
        rival.wr = duels > 0 ? (float)won / duels : rival.wr;
        var hero = GetDataPlayerInGamePlay();
        var own = (hero.l, hero.w, hero.a, hero.r, hero.v);
        float most = GetBattlePoint(hero) * MaxRelativePower;
        hero.h = RandNumber.Random(0, 4);
        var more = (l: rival.lv - own.l, w: RandNumber.Random(0, 30), a: RandNumber.Random(0, 30), r: RandNumber.Random(0, 30), v: RandNumber.Random(0, 30));
        // The drawn equipment levels could make the opponent several times as strong, so they are scaled down until the power fits.
        for (float share = 1; share == 1 || share > 0.02f && GetBattlePoint(hero) > most; share *= 0.8f)
        {
            hero.l = Math.Clamp(own.l + (int)(more.l * share), Math.Min(rival.lv, RequireLevelToUnlockPVP), UtilityGame.MAX_HERO_LEVEL);
            hero.w = Gear(own.w, more.w);
            hero.a = Gear(own.a, more.a);
            hero.r = Gear(own.r, more.r);
            hero.v = Gear(own.v, more.v);

            int Gear(int level, int extraLevels) => Math.Clamp(level + (int)(extraLevels * share), 1, UtilityGame.MAX_EQUIPMENT_LEVEL);
        }
        rival.lv = hero.l;
        hero.sn = RandNumber.Random(0, 8);
        hero.al = RandomAccessories(hero.l, hero.h);
        rival.dt = StringCompressor.CompressString(Record.Write(hero));
        return rival;
    }

    /// <summary>Two random charms with their levels, as typical for a hero of this level.</summary>
    public List<int> RandomAccessories(int levelChar, int heroId) =>
        Data.managerPvpData.listDataRandomAccessories.ElementAtOrDefault(heroId)?.listDataRandomAccessories
            .Find(row => row.level.x <= levelChar && levelChar < row.level.y) is { } row ? GetListAccessories(row) : [];

    /// <summary>Draws two different charms; only one if the row contains no other.</summary>
    public List<int> GetListAccessories(DataRandomAccessory dataRandom)
    {
        int first = GetIndex(dataRandom.listAccessories), firstLevel = GetIndex(dataRandom.listTierSlot1);
        int second = GetIndex(dataRandom.listAccessories), secondLevel = GetIndex(dataRandom.listTierSlot2);
        if (second == first)
        {
            // Drawing again until the charms differ would have the same distribution, but might never end.
            var others = dataRandom.listAccessories.FindAll(pair => (int)pair.X != first && pair.Y > 0);
            if (others.Count == 0) return [first, firstLevel];
            second = GetIndex(others);
        }
        return [first, firstLevel, second, secondLevel];
    }

    /// <summary>Draws one of several values by their weights.</summary>
    public int GetIndex(List<Vector2> pairs) => (int)Weights.Draw(pairs, pair => pair.Y, RandNumber.Random(0f, 1f)).X;

    /// <summary>Resets the hero's rating and statistics for a new season of duels.</summary>
    public void ResetDataSessionPVP(int session)
    {
        if (currentDataPlayer is not { } record) return;
        record.EloWeek = 1000;
        dataAccount.betData.ResetBetData(session);
        record.SoulStreak = record.battleWin = record.battleLose = record.battleQuit = record.battleStreak = 0;
        record.isPlayingBattlePVP = false;
        record.soulBet = record.goldBet = 0;
        SaveDataPlayer();
        SaveDataAccount();
    }
}

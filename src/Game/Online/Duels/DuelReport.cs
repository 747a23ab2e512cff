using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>What the far end is told about the hero after a duel, and when he takes another name.</summary>
public static class DuelReport
{
    const int LastHero = UtilityGame.MAX_HERO - 1;

    /// <summary>How he stands now.</summary>
    public static EndBattleData Create()
    {
        var record = GameManager.Instance.currentDataPlayer ?? new();
        return new()
        {
            id = record.GetPVPId(), na = record.namePVP, lv = record.Level, lel = record.EloLifeTime, wel = record.EloWeek,
            bc = record.BattleCount, bw = record.battleWin, bs = record.battleQuit, wr = record.WinRating,
            dt = StringCompressor.CompressString(Record.Write(Hero())),
        };
    }

    /// <summary>The hero as others meet him.</summary>
    public static DataPlayerInGamePlay Hero()
    {
        var hub = GameManager.Instance;
        var hero = hub.GetDataPlayerInGamePlay();
        (hero.h, hero.id, hero.po) = (Math.Clamp(hero.h, 0, LastHero), hub.currentDataPlayer?.GetPVPId() ?? "", hub.GetBattlePoint());
        return hero;
    }
}

using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Online;

/// <summary>Creates reports for the server after a duel or a change of name.</summary>
public static class DuelReport
{
    const int LastHero = UtilityGame.MAX_HERO - 1;

    /// <summary>The hero's current results.</summary>
    public static EndBattleData Create()
    {
        var record = GameManager.Instance.currentDataPlayer ?? new();
        return new()
        {
            id = record.GetPVPId(), na = record.namePVP, lv = record.Level, lel = record.EloLifeTime, wel = record.EloWeek,
            bc = record.BattleCount, bw = record.battleWin, bs = record.battleQuit, wr = record.WinRating,
            dt = StringCompressor.CompressString(Record.Write(Hero())), rv = LeftDuel.Rival,
        };
    }

    /// <summary>The hero's data for opponents.</summary>
    public static DataPlayerInGamePlay Hero()
    {
        var hub = GameManager.Instance;
        var hero = hub.GetDataPlayerInGamePlay();
        hero.h = Math.Clamp(hero.h, 0, LastHero);
        hero.id = hub.currentDataPlayer?.GetPVPId() ?? "";
        hero.po = hub.GetBattlePoint();
        return hero;
    }
}

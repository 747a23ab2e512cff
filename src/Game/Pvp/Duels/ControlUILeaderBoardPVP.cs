using Krelo.Online;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Pvp;

/// <summary>Shows the leaderboard of this week's duels, with the player's place.</summary>
public sealed class ControlUILeaderBoardPVP(DuelLobbyView view)
{
    const int LastPlace = 10_000;

    BaseUserLeaderBoard[] topBaseUser = [];
    Duellist[] top3User = [];

    static DataPlayer Record => GameManager.Instance.currentDataPlayer!;

    /// <summary>The player's place, counted from 0; negative if he has none.</summary>
    public int Place { get; private set; } = -1;
    public bool IsKnown => topBaseUser.Length > 0;

    public void UpdateDataTopUsers(LeaderBoardData data)
    {
        topBaseUser = [.. data.l7!.Rows];
        top3User = [.. new[] { data.t3!.t0, data.t3.t1, data.t3.t2 }.Select(Read)];
        Place = data.rk;
        if (Place >= 0) GameCounter.Instance.TrySaveBestPVPRank(Place + 1);
    }

    /// <summary>Reads the hero of a player. Returns a default hero if the data is invalid.</summary>
    static Duellist Read(string? packed)
    {
        try { return Duellist.Of(Engine.Record.Read<DataPlayerInGamePlay>(StringCompressor.DecompressString(packed!))); }
        catch (Exception error)
        {
            Log.Warning($"One of the best can't be read: {error.Message}");
            return new("", 1, 0);
        }
    }

    /// <summary>Updates the list. The player's own row shows his current values.</summary>
    public void UpdateUITopUser()
    {
        var id = Record.GetPVPId();
        var listed = Array.Find(topBaseUser, row => row.id == id);
        var mine = Line(new() { rk = listed?.rk ?? Place, bc = Record.BattleCount, el = Record.EloWeek, lv = Record.Level, na = Record.namePVP,
            wr = Record.WinRating, h = GameManager.Instance.selectedHeroId }, isMine: true);
        view.Show([.. topBaseUser.Select(row => row == listed ? mine : Line(row, isMine: false))], listed == null ? mine : null, top3User);
    }

    static RankEntry Line(BaseUserLeaderBoard row, bool isMine) =>
        new(row.rk + 1, row.na, UtilityGame.FormatNumber(row.bc), row.bc < 1 ? "–" : Numerals.Decimal(row.wr * 100, "0.0") + "%",
            UtilityGame.FormatNumber(row.el))
    {
        PlaceText = row.rk > LastPlace ? $"{LastPlace}+" : null, Line = $"{Localize.GetLocalizedString("level")} {row.lv + 1}", IsMine = isMine, Id = row.id,
        Hero = Math.Min(row.h, UtilityGame.MAX_HERO_ID),
    };
}

namespace Krelo.Online;

/// <summary>A row of a high score list. Its rank counts from 0.</summary>
public sealed class HighScoreData
{
    public int pl, hi, lv;
    public string id = "", na = "";
    public long po;
}

/// <summary>Requested rows of a list. <see cref="al"/> is the total number of rows, if known.</summary>
public sealed class HighScoresData : Error
{
    public int al;
    public List<HighScoreData> dt = [];
}

// High scores and friends.
public sealed partial class ServerManager
{
    /// <summary>Sends a score, but only for the owner of this game.</summary>
    /// <param name="board">"score" or "pumpkins".</param>
    public void PostScore(string board, long score, Action<bool>? callback)
    {
        if (!RankHelper.IsOwnGame || Hub.currentDataPlayer is not { } hero)
        {
            callback?.Invoke(false);
            return;
        }
        Send<Error>(Config.Instance.RouterPostScore, () =>
        [
            ("bo", board), ("id", hero.GetPVPId()), ("na", hero.ShownName), ("hi", Number(Hub.selectedHeroId)), ("lv", Number(hero.Level)),
            ("po", score.ToString(System.Globalization.CultureInfo.InvariantCulture)),
        ], reply => callback?.Invoke(reply is { IsSuccess: true }));
    }

    /// <summary>Requests the first rows of a list and those around the player. Null on failure.</summary>
    public void GetScores(string board, Action<HighScoresData?> callback) => SendForScores(Config.Instance.RouterGetScores, callback, ("bo", board));

    /// <summary>Requests the player's friends: all real players on the server, and simulated ones met in duels.</summary>
    public void GetFriends(Action<HighScoresData?> callback) => SendForScores(Config.Instance.RouterFriends, callback);

    void SendForScores(string route, Action<HighScoresData?> callback, params (string, string)[] more) =>
        Send<HighScoresData>(route, () => [("id", Hub.currentDataPlayer?.GetPVPId() ?? ""), .. more],
            reply => callback(reply is { IsSuccess: true } ? reply : null));
}

using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Modes;

/// <summary>The leaderboards as they were last loaded. They tell whether a result is good enough to be sent.</summary>
public sealed class Leaderboards
{
    readonly Dictionary<int, RankResultData> stages = [];
    RankResultData? trickMode, survival;

    static Leaderboards Current => Stage.Current.Service<Leaderboards>();

    /// <summary>Leaderboard of trick mode; null until it is loaded.</summary>
    public static RankResultData? TrickMode { get => Current.trickMode; set => Current.trickMode = value; }

    /// <summary>Leaderboard of survival mode; null until it is loaded.</summary>
    public static RankResultData? Survival { get => Current.survival; set => Current.survival = value; }

    /// <summary>Sends a result to the server, unless it is known to be too low for the leaderboard.</summary>
    /// <param name="stage">The key of the stage; 0 on other leaderboards.</param>
    public static void Send(RankType type, int value, int stage)
    {
        bool mayRise = type switch
        {
            RankType.Campaign => OfStage(stage) is not { } board || value < board.minPoint,
            RankType.Survival => Survival is not { } board || value > board.minPoint,
            RankType.TrickMode => TrickMode is not { } board || value > board.minPoint,
            _ => true,
        };
        if (mayRise) Stage.Current.Service<RankHelper>().SentRankPointToServer(type, value, stage);
    }

    public static RankResultData? OfStage(int key) => Current.stages.GetValueOrDefault(key);

    /// <summary>Stores the leaderboard of a stage. A minimum of 0 means that places are free, so that any time qualifies.</summary>
    public static void Store(int key, RankResultData board)
    {
        if (board.minPoint == 0) board.minPoint = int.MaxValue;
        Current.stages[key] = board;
    }

    /// <summary>Requests a leaderboard from the server. Nothing is requested if the player has left the scene <paramref name="where"/> meanwhile.</summary>
    /// <param name="failed">Called when no leaderboard can be loaded.</param>
    public static void Request(RankPostData wanted, NameScene where, Action<RankResultData> answer, Action failed)
    {
        if (ServerManager.Instance is not { } server)
        {
            failed();
            return;
        }
        server.GetTime(time =>
        {
            if (SceneManager.Instance.CurrentScene != where) return;
            if (time == "") failed();
            else Stage.Current.Service<RankHelper>().GetRankData(wanted, answer, failed);
        });
    }

    /// <summary>Formats a duration, such as "2m5s".</summary>
    public static string TimeText(int seconds) => TimeText(seconds, stackalloc char[16]).ToString();

    /// <summary>Formats a duration without an allocation, for texts that change each second.</summary>
    public static ReadOnlySpan<char> TimeText(int seconds, Span<char> into)
    {
        into.TryWrite($"{seconds / 60}m{seconds % 60}s", out int length);
        return into[..length];
    }
}

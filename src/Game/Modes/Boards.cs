using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Modes;

/// <summary>The boards as they were seen last. Matches look here whether a result has a place on them.</summary>
public sealed class Boards
{
    readonly Dictionary<int, RankResultData> stages = [];
    RankResultData? theatre, night;

    static Boards Now => Stage.Current.Service<Boards>();

    /// <summary>Null as long as nobody has seen it.</summary>
    public static RankResultData? Theatre { get => Now.theatre; set => Now.theatre = value; }

    public static RankResultData? Night { get => Now.night; set => Now.night = value; }

    /// <summary>Sends a result in, unless it is known to have no place there.</summary>
    /// <param name="stage">The key of a stage; 0 on the other boards.</param>
    public static void Send(RankType type, int value, int stage)
    {
        bool mayRise = type switch
        {
            RankType.Campaign => OfStage(stage) is not { } board || value < board.minPoint,
            RankType.Survival => Night is not { } board || value > board.minPoint,
            RankType.TrickMode => Theatre is not { } board || value > board.minPoint,
            _ => true,
        };
        if (mayRise) Stage.Current.Service<RankHelper>().SentRankPointToServer(type, value, stage);
    }

    public static RankResultData? OfStage(int key) => Now.stages.GetValueOrDefault(key);

    /// <summary>Keeps a stage's board. As long as there is room, every time has a place.</summary>
    public static void Keep(int key, RankResultData board)
    {
        if (board.minPoint == 0) board.minPoint = int.MaxValue;
        Now.stages[key] = board;
    }

    /// <summary>Asks the far end, if it can be reached and the player is still where he was.</summary>
    /// <param name="failed">Nothing can be had now; what is known stays as it is.</param>
    public static void Ask(RankPostData wanted, NameScene where, Action<RankResultData> answer, Action failed)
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

    /// <summary>"2m5s".</summary>
    public static string TimeText(int seconds) => TimeText(seconds, stackalloc char[16]).ToString();

    /// <summary>The same without a new text, for what changes each second.</summary>
    public static ReadOnlySpan<char> TimeText(int seconds, Span<char> into)
    {
        into.TryWrite($"{seconds / 60}m{seconds % 60}s", out int length);
        return into[..length];
    }
}

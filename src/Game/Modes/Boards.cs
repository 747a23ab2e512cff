using Krelo.Engine;
using Krelo.Online;

namespace Krelo.Modes;

/// <summary>The boards as they were seen last. Matches look here whether a result has a place on them.</summary>
public sealed class Boards
{
    readonly Dictionary<int, RankResultData> stages = [];
    RankResultData? theatre;

    static Boards Now => Stage.Current.Service<Boards>();

    /// <summary>Null as long as nobody has seen it.</summary>
    public static RankResultData? Theatre { get => Now.theatre; set => Now.theatre = value; }

    public static RankResultData? OfStage(int key) => Now.stages.GetValueOrDefault(key);
    public static void Keep(int key, RankResultData board) => Now.stages[key] = board;
}

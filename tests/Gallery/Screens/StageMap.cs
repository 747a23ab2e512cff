/*
 * Lays out the seals of one map's stages on a winding path over a land. Open registers the game's
 * parts and adds the component with its level; OnCreate then records wins for seven stages before
 * it builds the seals, because each seal is filled from that progress.
 */
using System.Numerics;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>A land with the seals of its stages, some won, one next, the others dry.</summary>
sealed class StageMap : Component
{
    TypeLevelMap level;

    public static IEnumerable<Exhibit> All =>
    [
        new("menu/stage-map", () => Open(TypeLevelMap.Normal)) { At = 0.4f },
        new("menu/stage-map-hell", () => Open(TypeLevelMap.Hell)) { At = 0.4f },
    ];

    static void Open(TypeLevelMap level)
    {
        GameParts.Register(Stage.Current);
        new SceneObject("map").Add<StageMap>(map => map.level = level);
    }

    protected override void OnCreate()
    {
        var maps = MapLevelManager.Instance;
        // Stages 0 to 6 get 1, 2, 3, 1, 2, 3, 1. The wins are recorded under Normal even when Hell
        // is shown.
        for (int i = 0; i < 7; i++) maps.DoneLevelStateGame(TypeLevelMap.Normal, 0, i, 1 + i % 3, 60, 60, 0, 0);
        maps.SetMapProcess();
        Object.Add<ScreenRoot>();
        Object.Put<Scenery>("land", new(0, 0, Screen.LeastWidth, Screen.LeastHeight), s => (s.Land, s.KeepsTo) = ("almost-village", Edges.All));
        for (int i = 0; i < UtilityGame.MAX_STAGE_IN_MAP; i++)
        {
            var seal = Object.Put<LevelMapSelect>("stage" + i, default);
            var (here, next) = (Place(i), Place(i + 1));
            // The frame is set after Put because it needs the seal's own size to centre it on its
            // place.
            seal.Frame = new(here.X - seal.Width / 2, here.Y - seal.Height / 2, seal.Width, seal.Height);
            (seal.lineConnect, seal.isLastMap) = (next - here, i == UtilityGame.MAX_STAGE_ID);
            // Stage 7 is the first without a win, so i <= 7 covers the won stages and the next
            // one.
            seal.UpdateInfo(level, 0, i, maps.GetMapStar(0, i, TypeLevelMap.Normal), i <= 7, i == UtilityGame.MAX_STAGE_ID, maps.GetDataStageRaw(0, i).isSpecial);
        }
    }

    /// <summary>
    /// Rows of five run alternately right and left, with odd stages 50 lower: stage 4 is at (1110,
    /// 120), stage 5 below it at (1110, 390), stage 9 at (110, 390).
    /// </summary>
    static Vector2 Place(int i) => new(110 + i % 5 * 250 * (i / 5 % 2 == 0 ? 1 : -1) + (i / 5 % 2 == 0 ? 0 : 1000), 120 + i / 5 * 220 + (i % 2 == 0 ? 0 : 50));
}

using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Modes;

/// <summary>A player who only walks to the nearest enemy and attacks, and never dodges, must still win the first stages if he spends his gold on
/// equipment.</summary>
public class SlowPlayerTests : MatchTestBase
{
    /// <summary>Seconds between two looks at the enemies, and between two attacks.</summary>
    const float LookInterval = 0.4f, AttackInterval = 0.3f;

    bool Wins(int number, int level, int[] gear)
    {
        var set = DataSceneManager.Instance;
        set.SaveDataPVE(TypeLevelMap.Normal, 0, number - 1, 0, 1, 1, 0);
        set.dataPlayer = new() { l = level - 1, w = gear[0] - 1, a = gear[1] - 1, r = gear[2] - 1, v = gear[3] - 1 };
        var load = stage.Scenes.Load(nameof(NameScene.gameplayPVEMode))!;
        Until(() => load.IsDone && Hero.isControl, 40);
        var keys = stage.Service<Input>();
        int way = 0;
        for (float t = 0, look = 0; t < 300 && !Match.isFinishGame && !Hero.isDead; t += Clock.Tick, look -= Clock.Tick)
        {
            if (look <= 0) { look = LookInterval; way = BlindPlayer.DirectionToEnemy(Hero); }
            keys.Press(Key.D, way > 0);
            keys.Press(Key.A, way < 0);
            keys.Press(Key.J, t % AttackInterval < AttackInterval / 2);
            stage.Update();
        }
        return Match.isFinishGame && !Hero.isDead;
    }

    /// <summary>Levels of weapon, armour, ring and amulet, as far as the gold of the previous stages allows.</summary>
    [Theory]
    [InlineData(5, 4, new[] { 2, 1, 1, 1 }), InlineData(6, 4, new[] { 4, 4, 4, 1 }), InlineData(7, 5, new[] { 4, 4, 4, 2 }),
        InlineData(8, 6, new[] { 5, 5, 5, 2 }), InlineData(9, 7, new[] { 5, 5, 5, 2 })]
    public void Better_equipment_makes_up_for_slow_play(int number, int level, int[] gear) =>
        Assert.InRange(Enumerable.Range(0, 3).Count(_ => Wins(number, level, gear)), 2, 3);
}

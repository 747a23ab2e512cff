using System.Runtime.CompilerServices;
using Krelo.Ai;
using Krelo.Core;

namespace Krelo.Tests.Modes;

/// <summary>Finds memory leaks of matches.</summary>
public class ReleasedObjectTests : MatchTestBase
{
    [Fact]
    public void Nothing_of_a_match_stays_in_memory_after_leaving()
    {
        var parts = Fight();
        var load = stage.Scenes.Load(nameof(NameScene.SelectCharacter))!;
        Until(() => load.IsDone, 30);
        Wait(0.2f);
        GC.Collect();
        Assert.Empty(parts.Where(part => part.What.IsAlive).Select(part => part.Name));
    }

    /// <summary>A separate method, so that no local variable of the test keeps the objects alive.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    List<(string Name, WeakReference What)> Fight()
    {
        Enter(1, level: 5);
        Hero.Object.X += 5;                                // triggers the first section
        Until(() => stage.Find<EnemyController>() != null, 10);
        Wait(2);
        return [("match", new(Match)), ("hero", new(Hero)), ("enemy", new(stage.Find<EnemyController>())), ("map", new(Match.managerMapBase)),
            ("screen", new(Match.controlUI))];
    }
}

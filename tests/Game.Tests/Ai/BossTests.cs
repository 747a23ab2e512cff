/*
 * Follows whole stretches of boss fights: the rider who goes on without his horse, steps that end
 * at once, speech cut off by a hit, and special bosses that merely pass by. The constructor
 * listens for KillEnemy and SpawnEnemy and collects the senders in killed and spawned, whose order
 * the tests rely on. Where a test replaces the attacks or the target after the spawn, it calls
 * BeginLife so that the mind starts anew with them.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

public class BossTests : FieldTest
{
    readonly List<object?> killed = [], spawned = [];

    public BossTests()
    {
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) => killed.Add(who));
        EventDispatcher.Instance.RegisterListener(EventID.SpawnEnemy, (_, who) => spawned.Add(who));
    }

    [Fact]
    public void Rider_fights_on_after_the_horse_is_defeated()
    {
        var horse = TestField.Spawn(7, 0);
        const float edge = 6.4f;
        foreach (int side in (int[])[1, -1, 1])            // it turns while half of it is still visible
        {
            // The horse has to pass 6.4 on each side and then come back inside 5.4. On the way it
            // must stay within 7.5 and remain open to hits.
            Until(() => side * horse.positionX > edge, 5);
            Until(() => { Assert.True(side * horse.positionX < edge + 1.1f && horse.CanHurt); return side * horse.positionX < edge - 1; }, 3);
        }

        var other = TestField.Spawn(0, 5);
        Hit(other, 100000);
        // The last spawn is still the other enemy itself, so its death has brought no rider.
        Assert.Equal((other, other), (killed[^1], spawned[^1]));               // only the death of his own horse throws off the rider
        killed.Clear();
        Hit(horse, 100000);
        Assert.Equal([horse], killed);
        // The horse still sends KillEnemy, but is marked as not counting, because the rider's end
        // counts for both.
        Assert.True(horse.dontCountDie);
        var rider = Assert.IsType<EnemyController>(spawned[^1]);
        Assert.NotSame(horse, rider);
        Assert.Equal((false, rider.stat.health.GetFinal()), (rider.dontCountDie, rider.stat.health.Hp));
        Assert.True(rider.isFall);
        Until(() => !horse.Object.IsShown, 3);
        Until(() => rider.CanHurt && !rider.isFall, 3);
        Until(() => rider.isAttack, 8);
        Hit(rider, 100000);
        Assert.Equal([horse, rider], killed);
        Until(() => !rider.Object.IsShown, 4);
    }

    [Fact]
    public void Retreat_without_a_distance_ends_at_once()
    {
        var mayor = TestField.Spawn(6, 3);
        mayor.list_a_attack =
        [
            new() { rangeAttack = new(0, 14),
                stepAttack = [new() { typeStep = TypeStep.MoveBackPlayer },
                    new() { typeStep = TypeStep.Attack, nameAnim = "attack", rangeAttack = new(0, 14) }] },
        ];
        mayor.Brain!.BeginLife();
        Until(() => mayor.isAttack, 1);
    }

    [Fact]
    public void Hit_interrupts_speech()
    {
        var mayor = TestField.Spawn(6, 3);
        // Keeps the last attack alone, so that the mayor has to begin with the one that speaks.
        mayor.list_a_attack = [mayor.list_a_attack[^1]];
        mayor.Brain!.BeginLife();
        Run(1);
        var speech = mayor.Get<EnemySpeech>()!;
        Assert.True(speech.IsSpeaking);
        Run(0.5f);
        // Still speaking half a second later, so it is the hit below that ends the speech and not
        // its length.
        Assert.True(speech.IsSpeaking);
        Hit(mayor, 1);
        Run(0.05f);
        Assert.False(speech.IsSpeaking);
    }

    [Theory]
    [InlineData(6), InlineData(7)]
    public void Special_boss_leaves_without_counting_as_a_kill(int id)
    {
        // The exit is opposite the place of the spawn, so the boss has to cross the whole field.
        var goal = new SceneObject("exit") { Position = new(-9, 0) };
        var boss = TestField.Spawn(id, 9, special: true);
        boss.targetTransform = goal;
        boss.Brain!.BeginLife();
        Run(0.3f);
        Assert.Contains(boss, Battle.Instance.listEnemies);
        // A blow that would kill an ordinary enemy must leave this one alive, as it has to go by
        // its own way.
        Hit(boss, 100000);
        Assert.False(boss.isDead);
        Until(() => !boss.Object.IsShown, 12);
        Assert.Empty(killed);
        Assert.DoesNotContain(boss, Battle.Instance.listEnemies);
    }

    [Fact]
    public void Special_flying_boss_slows_down_in_the_middle_of_the_screen()
    {
        var queen = TestField.Spawn(15, 9, special: true);
        queen.targetTransform = new SceneObject("exit") { Position = new(-9, 0) };
        queen.Brain!.BeginLife();
        var clips = new List<string>();
        for (int i = 0; i < 120 && queen.Object.IsShown; i++)
        {
            Run(0.1f);
            // Notes a clip when it differs from the last one noted, which turns 0.1 second samples
            // into a sequence of changes.
            if (queen.skeletonAnimation.Playing(0)?.Name is { } clip && clips.LastOrDefault() != clip)
                clips.Add(clip);
        }
        // Clips before the first run are skipped; then it must run, walk and run again, and
        // nothing else.
        Assert.Equal([queen.a_run, queen.a_walk, queen.a_run], clips.SkipWhile(clip => clip != queen.a_run));
        Assert.False(queen.Object.IsShown);
    }
}

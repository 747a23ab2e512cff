/*
 * Checks that the pool hands returned objects out again, but not destroyed ones or the same one
 * twice. The tests spawn from templates registered on their own stage, and go through the shared
 * SmartPool instance.
 */
using System.Numerics;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class PoolTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    /// <summary>
    /// Notes the position at the moment of enabling, which shows that a reused object is moved
    /// before it is switched on.
    /// </summary>
    sealed class Bullet : Component
    {
        public readonly List<Vector2> Starts = [];
        protected override void OnEnable() => Starts.Add(Object.WorldPosition);
    }

    public PoolTests() => stage.Templates.Register<Bullet>("Effects/Bullet");

    public void Dispose() => stage.Dispose();

    static SceneObject Spawn(float x = 0) => SmartPool.Instance.Spawn("Effects/Bullet", new(x, 0));

    [Fact]
    public void Returned_objects_are_reused_at_the_new_position()
    {
        SceneObject[] three = [Spawn(), Spawn(5), Spawn()];
        Assert.Equal(["Bullet_00", "Bullet_01", "Bullet_02"], three.Select(b => b.Name));
        Assert.All(three, b => Assert.Equal("Bullet_pool", b.Parent!.Name));
        SmartPool.Instance.Despawn(three[1]);
        Assert.False(three[1].IsShown);
        Assert.Same(three[1], Spawn(7));
        // One entry for each spawn: had it been enabled before the move, the second would still be
        // (5, 0).
        Assert.Equal([new(5, 0), new(7, 0)], three[1].Get<Bullet>()!.Starts);
    }

    [Fact]
    public void Object_returned_twice_is_reused_once()
    {
        var bullet = Spawn();
        SmartPool.Instance.Despawn(bullet);
        SmartPool.Instance.Despawn(bullet);
        // A double return must not put the bullet into the pool twice, or these two spawns would
        // share one object.
        Assert.NotSame(Spawn(), Spawn());
    }

    [Fact]
    public void Destroyed_objects_are_not_reused()
    {
        var bullet = Spawn();
        SmartPool.Instance.Despawn(bullet);
        bullet.Destroy();
        stage.Update();
        Assert.NotSame(bullet, Spawn());
    }

    [Fact]
    public void Objects_can_be_preloaded_and_returned_together()
    {
        SmartPool.Instance.Preload("Effects/Bullet", 5);
        var made = Enumerable.Range(0, 5).Select(_ => Spawn()).ToHashSet();
        // Moved out of the pool's parent, the bullet must still be found by ReturnPoolAll.
        made.First().Parent = new("hand");
        SmartPool.Instance.ReturnPoolAll();
        Assert.All(made, bullet => Assert.False(bullet.IsShown));
        Assert.True(made.SetEquals(Enumerable.Range(0, 5).Select(_ => Spawn())));
    }

    [Fact]
    public void Timed_object_returns_to_its_pool()
    {
        stage.Templates.Register<DestroyObjectInTime>("Effects/Puff", puff => puff.time = 0.5f);
        var puff = SmartPool.Instance.Spawn("Effects/Puff");
        // At 60 updates a second, 0.5 s is 30 updates: still shown after 29, gone after 31. The
        // spawn at the end of the first round starts the second, which proves that the timer
        // begins anew.
        for (int round = 0; round < 2; round++)
        {
            for (int i = 0; i < 29; i++) stage.Update();
            Assert.True(puff.IsShown);
            stage.Update();
            stage.Update();
            Assert.False(puff.IsShown);
            Assert.Same(puff, SmartPool.Instance.Spawn("Effects/Puff"));
        }
    }
}

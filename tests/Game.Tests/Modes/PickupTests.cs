/*
 * Covers the life of pickups in a running match: how they are dropped, caught, counted, and
 * returned to the pool when they expire. The constructor enters the first stage and waits until
 * the hero can be controlled, so each test starts from a fresh match. Tests place objects through
 * the match or SmartPool, move the hero or the object by hand to force or prevent contact, and
 * tick the stage to let time pass. Jars, the updraught, the purse and pausing are tested in the
 * same way.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;

namespace Krelo.Tests.Modes;

/// <summary>Pickups that enemies and jars drop.</summary>
public class PickupTests : MatchTestBase
{
    public PickupTests()
    {
        Enter(1, level: 5);
        Until(() => Hero.isControl, 5);
    }

    int PickupCount => stage.FindAll<Pickup>().Count;

    /// <summary>
    /// Throws one batch of different pickups at a place. Two tests rely on its exact amounts, so a
    /// change here must be carried over to their expected counts and sums.
    /// </summary>
    static void ThrowAll(float x)
    {
        var place = new System.Numerics.Vector2(x, 1);
        Match.DropGold(23, new(4, 4), place);
        ManagerModeBase.ThrowEventCoin(place, 2);
        SmartPool.Instance.Spawn("Pickup/Soul", place).Get<SoulInGame>()!.ThrowSoul(3);
        foreach (var cup in Enum.GetValues<TypeBonusInMap>()) Match.CreateBonus(cup, place);
        Match.ThrowCup(place);
        Match.DropReward();
        Match.CreateAccessory(new Item(TypeResources.Materials, 1, 2), place);
        Match.CreateAccessory(new Item(TypeResources.Recipes, 1, 1), place);
    }

    [Fact]
    public void Potion_of_a_charm_drops_in_the_middle_of_the_section()
    {
        var view = ManagerStateCamera.Instance!;
        (view.posLeftGate, view.posRightGate) = (20, 36);
        // The middle of the gates is (20 + 36) / 2 = 28, with 2 allowed on either side. Many drops
        // are tried, since a single one could fall there by chance.
        for (int i = 0; i < 20; i++) Assert.InRange(Match.DropReward()!.Object.X, 26, 30);
    }

    [Fact]
    public void Expired_pickups_return_to_the_pool()
    {
        var bodies = new List<int>();
        for (int i = 0; i < 3; i++)
        {
            ThrowAll(12);
            // Keeps him far from the batch at 12, so that the pickups expire instead of being
            // collected.
            Hero.Object.X = 1;
            // The terms follow the calls in ThrowAll: 5 coins for 23 gold, 2 event coins, 1 soul,
            // one of each bonus, the cup and the reward, and 2 accessories.
            Assert.Equal(5 + 2 + 1 + Enum.GetValues<TypeBonusInMap>().Length + 2 + 2, PickupCount);
            Wait(22);
            Assert.Equal((0, 0, 0), (PickupCount, CoinInGame.count, Match.listCoinInGame.Count));
            // Nothing is shown any more, so this counts the hidden objects waiting for reuse.
            // Without reuse the number would grow by a whole batch each round.
            bodies.Add(stage.FindAll<Pickup>(hidden: true).Count);
        }
        Assert.InRange(bodies[2], bodies[0], bodies[0] + 6);                   // the kinds of potions are random
    }

    [Fact]
    public void Negative_amount_in_the_purse_reduces_the_wallet()
    {
        long gold = ResourcesUtil.Instance.GetResourceGold();
        foreach (int change in new[] { 500, -100, 100, -20 })
        {
            Match.AddValueResourcesCommon(TypeResourcesValue.Gold, change);
            Wait(11);                                      // the purse is saved every ten seconds
        }
        // 500 - 100 + 100 - 20 = 480, both in the match total and in the wallet. The wait after
        // each change makes the negative ones reach the wallet on their own.
        Assert.Equal((480, gold + 480), (Match.goldEndGame, ResourcesUtil.Instance.GetResourceGold()));
    }

    /// <summary>The lifetime in seconds includes the blinking.</summary>
    [Theory]
    [InlineData("Pickup/Soul", 20), InlineData("Pickup/EventCoin", 20), InlineData("Pickup/Thing", 20), InlineData("Trap/Tip Jar", 10)]
    public void Pickup_blinks_before_it_disappears(string name, float stays)
    {
        Hero.Object.X = 1;
        var thing = SmartPool.Instance.Spawn(name, new(12, 0));
        // The object has at most the component that fits its name; for the others Get gives null
        // and the call is skipped.
        thing.Get<SoulInGame>()?.ThrowSoul(1);
        thing.Get<EventCoinInGame>()?.ThrowCoin(1);
        thing.Get<AccessoryInGame>()?.ThrowAccessory(TypeResources.Materials, 1, 1);
        var look = thing.GetInDescendants<Prop>(hidden: true)!;
        // With a lifetime of 20 s this stops at 17.8 s, just before the blinking. The loop below
        // then covers it up to about 19.8 s, when the object must still be shown.
        Wait(stays - 2.2f);
        Assert.Equal(1, look.Alpha);
        int turns = 0;
        // Counts changes of opacity from one update to the next, so going dark and bright again
        // makes two turns.
        for (float before = 1, t = 0; t < 2; t += 1 / 60f, before = look.Alpha)
        {
            stage.Update();
            if (look.Alpha != before) turns++;
        }
        Assert.True(thing.IsShown);
        Assert.InRange(turns, 7, 12);
        Wait(2);
        Assert.False(thing.IsShown);
    }

    /// <summary>The drawing of a struck jar shows its contents in the air, so it must not stay until the next hit.</summary>
    [Theory]
    [InlineData("Tip Jar"), InlineData("Honey Pot")]
    public void Struck_jar_soon_shows_its_normal_drawing(string name)
    {
        var jar = SmartPool.Instance.Spawn(TrapControl.PathOf(name), new(12, 0)).Get<TrapControl>()!;
        Wait(3);
        for (int i = 0; i < jar.countDestroy; i++)
        {
            // The hero's own shape is passed as the striker, so he need not walk up and attack.
            jar.TakeDamge(Hero.Object.GetInDescendants<Shape>(hidden: true)!);
            Wait(0.5f);
            Assert.DoesNotContain("_struck", jar.Get<Prop>()!.Drawing);
        }
        // The hits so far must leave the jar whole; the next one breaks it.
        Assert.False(jar.isDead);
        jar.TakeDamge(Hero.Object.GetInDescendants<Shape>(hidden: true)!);
        Wait(3);                                           // long enough to end the attack and turn to it
        // Single also fails if the jar released no bonus or more than one.
        Assert.False(stage.FindAll<BonusInGame>().Single().isTake);
    }

    [Fact]
    public void Updraught_throws_a_hero_who_stands_on_it_once()
    {
        var hole = SmartPool.Instance.Spawn(TrapControl.PathOf("Updraught"), new(Hero.positionX - 0.45f, Hero.Object.Y));
        float ground = Hero.Object.Y, top = ground;
        for (float t = 0; t < 4; t += Clock.Tick)
        {
            stage.Update();
            // The peak has to be tracked during the flight, because at the end he is back on the
            // ground.
            top = Math.Max(top, Hero.Object.Y);
        }
        Assert.InRange(top - ground, 1, 6);
        // He must have landed and stayed down after 4 s; a second throw would show here or in the
        // hole still being there.
        Assert.Equal(ground, Hero.Object.Y, 3);
        Assert.False(hole.IsShown);
    }

    /// <summary>The distance is that between the hero and the place where the potion lands.</summary>
    [Theory]
    [InlineData(1, 1), InlineData(3, 0)]
    public void Hero_catches_a_potion_that_lands_beside_him(float away, int caught)
    {
        Hero.Object.X = 2;
        var cup = Match.CreateBonus(0, new(10, 1))!;
        Wait(0.3f);
        for (float t = 0; t < 8 && !cup.isTake; t += Clock.Tick)
        {
            // Only the horizontal place is pinned, so the potion falls normally while its distance
            // stays the same even if the hero moves.
            cup.Object.X = Hero.positionX + away;
            stage.Update();
        }
        Assert.Equal(caught, Hero.potions);
    }

    [Fact]
    public void Hero_picks_up_what_he_touches()
    {
        ThrowAll(5);
        for (int i = 0; i < 6 * 60 && PickupCount > 0; i++)
        {
            // Puts him on the first pickup not yet taken. When all are taken but some still show,
            // the loop just updates until they are gone.
            if (stage.FindAll<Pickup>().FirstOrDefault(thing => !thing.isTake) is { } near)
                Hero.Object.WorldPosition = near.Object.WorldPosition;
            stage.Update();
        }
        // The sums must equal what ThrowAll threw, however the 23 gold was split into coins.
        Assert.Equal((23, 3, 2), (Match.goldEndGame, Match.gemEndGame, Match.GetValueResourcesCommon(TypeResourcesValue.EventCoin)));
        Assert.Equal((2, 1), (Match.resourceAccessory[TypeResources.Materials][1], Match.resourceAccessory[TypeResources.Recipes][1]));
    }

    [Fact]
    public void Gold_drops_as_one_coin_if_many_are_on_the_field()
    {
        for (int i = 0; i < 80; i++) Match.SpawnCoinInMap(1, new(10, 1));
        Match.DropGold(12, new(3, 5), new(10, 1));
        // With 80 coins lying about, the last coin carries all 12 gold instead of a share of it.
        Assert.Equal(12, Match.listCoinInGame[^1].Get<CoinInGame>()!.valueCoin);
    }

    [Fact]
    public void Match_pauses_when_the_window_is_minimized()
    {
        stage.Service<Screen>().RaiseMinimised();
        // A scale of 0 stops game time; it stays so until the match is resumed explicitly.
        Assert.Equal(0, stage.Clock.Scale);
        Match.ResumeGame();
        Assert.Equal(1, stage.Clock.Scale);
    }
}

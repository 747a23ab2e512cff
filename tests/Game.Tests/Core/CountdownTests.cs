/*
 * Drives the countdown component with a server time set by the test and real updates of the stage.
 * Listeners write their name and the remaining seconds into one list, whose order and length show
 * who was called and when.
 */
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class CountdownTests : IDisposable
{
    static readonly DateTime noon = new(2026, 5, 31, 12, 0, 0);

    readonly Stage stage = new(new() { Seed = 1 });
    readonly CountToTimeController countdowns;
    readonly List<string> told = [];

    public CountdownTests()
    {
        countdowns = new SceneObject("menu").Add<CountToTimeController>();
        countdowns.Init();
    }

    public void Dispose() => stage.Dispose();

    void RunFor(int seconds)
    {
        for (int i = 0; i < seconds * 60; i++) stage.Update();
    }

    CountTimeData Until(DateTime end, string who, int each = 1) => new(TypeCountTime.Server_GMT_0, end, left => told.Add($"{who} {left.TotalSeconds:0}"), each);

    [Fact]
    public void Countdown_waits_until_server_time_is_known()
    {
        countdowns.RegisterOrAddCallBack(KeyCountTime.EndOfDay, Until(noon.AddSeconds(2), "a"), isCallInit: true);
        RunFor(3);
        Assert.Empty(told);
        UtilityGame.currentTimeServerTimeZoneZero = noon;
        // The first tick leaves 1 second and the second 0. The listener is still called after the
        // end, with 0 and not with negative values.
        RunFor(4);
        Assert.Equal(["a 1", "a 0", "a 0", "a 0"], told);
    }

    [Fact]
    public void Countdown_calls_all_listeners_even_if_one_throws()
    {
        UtilityGame.currentTimeServerTimeZoneZero = noon;
        // The throwing listener comes first, so the one behind it is reached only if the exception
        // is caught.
        countdowns.RegisterOrAddCallBack(KeyCountTime.LimitedOffer, new(TypeCountTime.Server_GMT_0, noon.AddSeconds(60), _ => throw new("broken")),
            isCallInit: false);
        // A second registration under the same key adds the listener but keeps the end already
        // set: "b 60" is told, not nine days.
        countdowns.RegisterOrAddCallBack(KeyCountTime.LimitedOffer, Until(noon.AddDays(9), "b"), isCallInit: true);
        Assert.Equal(["b 60"], told);
        // Overriding does the opposite: the end moves to 30 seconds, the existing listeners stay,
        // and the one passed along isn't called.
        countdowns.RegisterOrOverrideTime(KeyCountTime.LimitedOffer, Until(noon.AddSeconds(30), "never"), isCallInit: true);
        Assert.Equal(["b 60", "b 30"], told);
        // A key that nobody registered is accepted by both calls without an effect, so the count
        // stays at 2.
        countdowns.OverrideTimeEnd(KeyCountTime.StarterPack, noon);
        countdowns.CallInit(KeyCountTime.StarterPack);
        Assert.Equal(2, told.Count);
    }

    [Fact]
    public void Tick_skips_destroyed_owners_and_continues_after_exceptions()
    {
        var gone = new SceneObject("window").Add<CountdownOwner>();
        CountToTimeController.EverySecond(gone, () => told.Add("gone"));
        // Stands between the two others, so "street" is told only if the tick goes on after the
        // exception. An owner of null means that no destroyed object can end the calls.
        CountToTimeController.EverySecond(who: null, () => throw new("broken"));
        CountToTimeController.EverySecond(who: null, () => told.Add("street"));
        RunFor(1);
        gone.Object.Destroy();
        RunFor(2);
        Assert.Equal(["gone", "street", "street", "street"], told);
    }

    sealed class CountdownOwner : Component;
}

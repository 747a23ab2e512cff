/*
 * Tests how ConnectionLimiter shares a fixed capacity among addresses. Reserve takes a group, a
 * size and an action to call on eviction; these tests let that action write down a name, so the
 * order of evictions can be compared. MarkActive renews a reservation and sets its group, Dispose
 * gives its share back, and RunInTurn lets the groups take turns with their work.
 */
using System.Net;
using Krelo.Server;

namespace Krelo.Tests.Online;

public class ConnectionLimiterTests
{
    [Fact]
    public void Address_with_most_reservations_is_evicted_first()
    {
        var limiter = new ConnectionLimiter(10);
        var gone = new List<string>();
        ConnectionLimiter.Reservation Enter(string household, string who, long size = 1) => limiter.Reserve(household, size, () => gone.Add(who));

        var neighbour = Enter("b", "neighbour");
        var first = Enter("a", "first");
        // With the neighbour and the first one this makes exactly 10, so nobody has to go yet.
        for (int i = 2; i <= 9; i++) Enter("a", $"stranger {i}");
        Assert.Empty(gone);
        // Now the first one is the most recently active of group a, so the strangers go before
        // him.
        first.MarkActive("a");
        Enter("a", "an honest one at the same address");
        // One place too many cost stranger 2 his; this guest needs two and costs strangers 3 and 4
        // theirs.
        Enter("c", "somebody new", 2);
        Assert.Equal(["stranger 2", "stranger 3", "stranger 4"], gone);

        neighbour.Dispose();
        neighbour.Dispose();                               // the second call has no effect
        Enter("d", "another one");
        Assert.Equal(3, gone.Count);
        // More than the whole capacity: all nine remaining guests go, 3 + 9 = 12, but the new one
        // stays until somebody else comes.
        Enter("e", "more than there is", 12);
        Assert.Equal(12, gone.Count);
        Enter("f", "after him");
        Assert.Equal("more than there is", gone[^1]);
    }

    /// <summary>Otherwise many addresses with one idle connection each could keep others out.</summary>
    [Fact]
    public void Longest_idle_of_equals_is_evicted_first()
    {
        var limiter = new ConnectionLimiter(3);
        var gone = new List<string>();
        var first = limiter.Reserve("a", 1, () => gone.Add("a"));
        foreach (var guest in new[] { "b", "c" }) limiter.Reserve(guest, 1, () => gone.Add(guest));
        // Moves a behind b and c, so it is evicted third although it came first.
        first.MarkActive("a");
        foreach (var guest in new[] { "d", "e", "f" }) limiter.Reserve(guest, 1, () => gone.Add(guest));
        Assert.Equal(["b", "c", "a"], gone);
    }

    /// <summary>Connections from a proxy all have its address at first.</summary>
    [Fact]
    public void Addresses_behind_a_proxy_are_told_apart()
    {
        var limiter = new ConnectionLimiter(10);
        var gone = new List<string>();
        void Come(string from, long text) => Speak(limiter.Reserve("", 1, () => gone.Add(from)), from, text);
        void Speak(ConnectionLimiter.Reservation guest, string from, long text)
        {
            // Must come before the larger reservation, so that this counts for the real address
            // and not for the shared empty group.
            guest.MarkActive(from);
            guest.Reserve(text);
        }
        // He holds 1 + 2 = 3. The other two want 6 each, 15 together, so their own reservations
        // have to give way.
        Come("somebody honest", 2);
        for (int i = 0; i < 3; i++) Come("a stranger", 1);
        for (int i = 0; i < 3; i++) Come("another one", 1);
        Assert.NotEmpty(gone);
        Assert.DoesNotContain("somebody honest", gone);
    }

    [Fact]
    public async Task Requests_of_each_address_take_turns_and_can_be_cancelled()
    {
        // Room for all 2003 requests, so none is evicted.
        var limiter = new ConnectionLimiter(3000);
        var served = new List<string>();
        using ManualResetEventSlim busy = new(), open = new();
        using var gone = new CancellationTokenSource();
        Task Ask(string who, CancellationToken gone = default) => limiter.Reserve(who, 1, () => { }).RunInTurn(() =>
        {
            busy.Set();
            open.Wait();
            served.Add(who);
            return 0;
        }, gone);
        var first = Task.Run(() => Ask("first"));
        // The first request now occupies the turn until open is set, so all later ones have to
        // queue.
        busy.Wait();
        var left = Enumerable.Range(0, 1000).Select(_ => Ask("a", gone.Token)).ToList();
        var greedy = Enumerable.Range(0, 1000).Select(_ => Ask("a")).ToList();
        var others = new[] { Ask("b"), Ask("c") };
        gone.Cancel();
        // Cancelled requests end while the first still blocks; they need not wait for their turn.
        foreach (var question in left) await Assert.ThrowsAnyAsync<OperationCanceledException>(() => question);
        Assert.Empty(served);
        open.Set();
        await Task.WhenAll([first, .. greedy, .. others]);
        // Groups b and c wait for one request of a, not for a thousand. Sorted, because the order
        // among the three does not matter.
        Assert.Equal(["a", "b", "c", "first"], served.Take(4).Order());
    }

    /// <summary>
    /// An IPv4 address written as IPv6 counts as IPv4, loopback addresses share the empty group,
    /// and other IPv6 addresses are grouped by their first 48 bits: 2001:db8:1.
    /// </summary>
    [Theory]
    [InlineData("::ffff:203.0.113.7", "203.0.113.7")]
    [InlineData("::1", "")]
    [InlineData("127.0.0.2", "")]
    [InlineData("2001:db8:1:2::1", "20010DB80001")]
    public void Addresses_are_grouped_by_network(string address, string household) =>
        Assert.Equal(household, ConnectionLimiter.GroupOf(IPAddress.Parse(address)));
}

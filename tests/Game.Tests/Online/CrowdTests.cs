/*
 * Tests how room and turns are shared among visitors, counted by household. Crowd gives out places
 * up to a total size and calls the action of whoever must leave; the tests collect these calls in
 * gone, so its order shows who went first. Turns returns tasks that complete when it is the
 * asker's turn.
 */
using System.Net;
using Krelo.Server;

namespace Krelo.Tests.Online;

public class CrowdTests
{
    [Fact]
    public void Whoever_comes_finds_room_and_the_greediest_makes_it()
    {
        var crowd = new Crowd(10);
        var gone = new List<string>();
        Crowd.Place Enter(string household, string who, long size = 1) => crowd.Enter(household, size, () => gone.Add(who));

        var neighbour = Enter("b", "neighbour");
        var first = Enter("a", "first");
        for (int i = 2; i <= 9; i++) Enter("a", $"stranger {i}");
        Assert.Empty(gone);
        first.Stir();
        Enter("a", "an honest one at the same address");
        Enter("c", "somebody new", 2);
        // All ten places were taken, nine of them by a. One guest and then one of size 2 need
        // three more, which a gives up from its longest idle. The neighbour came first but is
        // alone in b, so he stays.
        Assert.Equal(["stranger 2", "stranger 3", "stranger 4"], gone);

        neighbour.Dispose();
        neighbour.Dispose();                               // leaves only once
        Enter("d", "another one");
        Assert.Equal(3, gone.Count);
        Enter("e", "more than there is", 12);
        // Nine guests were left, and all of them go for the one of size 12: 3 + 9.
        Assert.Equal(12, gone.Count);
        Enter("f", "after him");
        Assert.Equal("more than there is", gone[^1]);
    }

    /// <summary>Otherwise thousands of addresses, with a silent one at each, keep out whoever comes.</summary>
    [Fact]
    public void Of_equals_whoever_has_waited_longest_makes_room()
    {
        var (crowd, gone) = (new Crowd(3), new List<string>());
        var first = crowd.Enter("a", 1, () => gone.Add("a"));
        foreach (var guest in new[] { "b", "c" }) crowd.Enter(guest, 1, () => gone.Add(guest));
        first.Stir();
        foreach (var guest in new[] { "d", "e", "f" }) crowd.Enter(guest, 1, () => gone.Add(guest));
        Assert.Equal(["b", "c", "a"], gone);
    }

    [Fact]
    public void Whoever_asks_a_thousand_things_at_once_keeps_only_himself_waiting()
    {
        var turns = new Turns();
        var greedy = Enumerable.Range(0, 1000).Select(_ => turns.Enter("a")).ToList();
        var (one, other) = (turns.Enter("b"), turns.Enter("c"));
        int Served() => greedy.Count(question => question.IsCompleted);
        Assert.Equal((1, false, false), (Served(), one.IsCompleted, other.IsCompleted));
        for (int answer = 0; answer < 3; answer++) turns.Leave();
        Assert.Equal((2, true, true), (Served(), one.IsCompleted, other.IsCompleted));
        // With the three before, 1002 turns are left, one for each question, so d finds none
        // taken.
        for (int answer = 0; answer < 999; answer++) turns.Leave();
        Assert.Equal(1000, Served());
        Assert.True(turns.Enter("d").IsCompleted);
    }

    /// <summary>
    /// Of an IPv6 address only the first 48 bits count.
    /// </summary>
    [Theory]
    [InlineData("::ffff:203.0.113.7", "203.0.113.7")]
    [InlineData("::1", "")]
    [InlineData("127.0.0.2", "")]
    [InlineData("2001:db8:1:2::1", "20010DB80001")]
    public void A_household_is_one_whatever_addresses_it_has(string address, string household) =>
        Assert.Equal(household, Crowd.HouseholdOf(IPAddress.Parse(address)));
}

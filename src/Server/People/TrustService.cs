namespace Krelo.Server;

/// <summary>Assigns trust levels to players. In rankings and matches, players take no places from those with a higher level, so an attacker with many new
/// accounts can't harm established players.</summary>
/// <param name="isForOne">Single-player server.</param>
sealed class TrustService(Store store, bool isForOne)
{
    /// <summary>Hidden players exceed the limit of their address, or are banned: nobody else sees them. Newcomers with a high level come behind others, since
    /// nobody can verify it.</summary>
    public const int Hidden = 0, HighLevelNewcomer = 1, Newcomer = 2, Established = 3;

    /// <summary>Number of days on which a player must have played to be established.</summary>
    const int DaysToEstablish = 5;
    /// <summary>Players per address who become visible, and who become established, each day. Addresses are kept in memory only.</summary>
    const int VisiblePerAddress = 30, EstablishedPerAddress = 1;

    readonly QuotaCounter newcomers = new(TimeSpan.FromDays(1)), established = new(TimeSpan.FromDays(1));

    /// <summary>Called at a player's first request of a day.</summary>
    public void RecordDay(string person, string from, DateTime now)
    {
        store.Execute($"update account set seen={ServerClock.Write(now)} where id={person}");
        long days = store.Scalar<long>($"select days from account where id={person}") + 1;
        if (from != "" && (days == 1 && !newcomers.TryUse(from, VisiblePerAddress, now)
            || days == DaysToEstablish && !established.TryUse(from, EstablishedPerAddress, now))) return;
        store.Execute($"update account set days={days} where id={person}");
        UpdateLevel(person);
    }

    void UpdateLevel(string person) =>
        store.Execute($"update account set trust=iif(banned or days=0, {Hidden}, iif(days<{DaysToEstablish}, {Newcomer}, {Established})) where id={person}");

    /// <summary>Bans a player, which hides all his results and releases his names, or lifts the ban. Results of simulated players who answered his are deleted:
    /// they will answer others. His heroes are kept for a month from now, even if he has been absent for longer.</summary>
    public void SetBanned(string person, bool isBanned, DateTime now)
    {
        store.Execute($"""
            delete from board where id>'n' and at>0 and (kind, key) in
                (select kind, key from board where id in (select id from player where account in ({person}, {Players.AccountInPaidEdition(person)})))
            """);
        store.Execute($"update account set banned={(isBanned ? 1 : 0)}, seen={ServerClock.Write(now)} where id={person}");
        UpdateLevel(person);
    }

    /// <summary>Trust level of a hero.</summary>
    /// <param name="level">The hero's level, which matters for newcomers.</param>
    public int LevelOf(string id, int level = 0)
    {
        int trust = isForOne ? Established : (int)store.Scalar<long>($"select trust from account where id={Players.AccountNumber(id)}");
        return trust == Newcomer && level >= Hero.HighLevel ? HighLevelNewcomer : trust;
    }

    /// <summary>All trust levels from this one on.</summary>
    public static IEnumerable<int> AtLeast(int trust) => Enumerable.Range(trust, Established + 1 - trust);

    /// <summary>The player who sends a request, and the least trust level of those who can rank above him.</summary>
    public (string Person, int Peers) ViewerOf(GameRequest request)
    {
        var person = store.Scalar<string>($"select id from account where key={PlayerKey.Digest(request.Keys[0])}") ?? "";
        int trust = (int)store.Scalar<long>($"select max(trust) from player where account in ({person}, {Players.AccountInPaidEdition(person)})");
        return (person, isForOne ? HighLevelNewcomer : trust == Hidden ? Newcomer : trust);
    }
}

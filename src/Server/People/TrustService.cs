namespace Krelo.Server;

/// <summary>Knows who comes, and how far each is trusted. Nobody takes a place from those who are trusted more; among equals the better one is first. So
/// nothing changes on a new server, where all are new, and whoever comes to an old one with a thousand accounts takes nothing from those who play
/// there.</summary>
/// <param name="isForOne">Nobody but one player comes here.</param>
sealed class TrustService(Store store, bool isForOne)
{
    /// <summary>Of a crowd are those for whom their household had no room yet: nobody else sees them. Strange is a newcomer who brings a high level along, for
    /// nobody can tell how he got it.</summary>
    public const int Hidden = 0, HighLevelNewcomer = 1, Newcomer = 2, Established = 3;

    /// <summary>On so many days somebody comes before he is known.</summary>
    const int DaysToEstablish = 5;
    /// <summary>A household has a size: others see so many more of its people each day, which is a class of a school; and so many more become known. Which they are is
    /// remembered until the server ends, and never written down.</summary>
    const int VisiblePerAddress = 30, EstablishedPerAddress = 1;

    readonly QuotaCounter newcomers = new(TimeSpan.FromDays(1)), established = new(TimeSpan.FromDays(1));

    /// <summary>Somebody comes for the first time today.</summary>
    public void RecordDay(string person, string from, DateTime now)
    {
        store.Execute($"update account set seen={ServerClock.Write(now)} where id={person}");
        long days = store.Scalar<long>($"select days from account where id={person}") + 1;
        if (from != "" && (days == 1 && !newcomers.TryUse(from, VisiblePerAddress, now) || days == DaysToEstablish && !established.TryUse(from, EstablishedPerAddress, now))) return;
        store.Execute($"update account set days={days} where id={person}");
        UpdateLevel(person);
    }

    void UpdateLevel(string person) =>
        store.Execute($"update account set trust=iif(banned or days=0, {Hidden}, iif(days<{DaysToEstablish}, {Newcomer}, {Established})) where id={person}");

    /// <summary>Throws somebody out: nobody sees anything of him any more, and whoever wants his names may have them. Or lets him in again with all that he
    /// still has.</summary>
    public void SetBanned(string person, bool isBanned)
    {
        store.Execute($"update account set banned={(isBanned ? 1 : 0)} where id={person}");
        UpdateLevel(person);
    }

    /// <summary>How far a hero of somebody is trusted.</summary>
    public int LevelOf(string id, int level = 0)
    {
        int trust = isForOne ? Established : (int)store.Scalar<long>($"select trust from account where id={Players.AccountNumber(id)}");
        return trust == Newcomer && level >= Hero.HighLevel ? HighLevelNewcomer : trust;
    }

    /// <summary>All who are trusted so far, or more.</summary>
    public static IEnumerable<int> AtLeast(int trust) => Enumerable.Range(trust, Established + 1 - trust);

    /// <summary>Who asks, and how far those are trusted whom he sees in their places. Others come behind them, or not at all.</summary>
    public (string Person, int Peers) ViewerOf(GameRequest request)
    {
        var person = store.Scalar<string>($"select id from account where key={PlayerKey.Digest(request.Keys[0])}") ?? "";
        int trust = (int)store.Scalar<long>($"select max(trust) from player where account in ({person}, {"b" + person})");
        return (person, isForOne ? HighLevelNewcomer : trust == Hidden ? Newcomer : trust);
    }
}

using System.Text.Json;

namespace Krelo.Server;

/// <summary>Copies of whole games. A new device can't write over an old game, and what can't be read again isn't taken.</summary>
sealed class Copies(Store store, Players players)
{
    const int AnyVersion = -1000, Kept = 5, Editions = 2, LongestDevice = 100;

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/backup/backup_data", Take, Demand.Signature | Demand.LongBody, "dt");
        routes.Post("/backup/restore_data", Give, Demand.Signature, "id");
    }

    Answer Take(Question ask)
    {
        var (account, edition, version, text, device) = (ask["id"], ask.Whole("bv"), ask.Whole("vd"), ask["dt"], ask["dv"]);
        if (!players.IsOwnerOfAccount(ask, account)) return Code.WrongPassword;
        if (edition is < 0 or >= Editions || device.Length > LongestDevice || !IsGame(text)) return Code.Bad;
        var known = Last(account, edition);
        if (known is var (number, at, machine) && version != AnyVersion && !ComesAfterLast(account, edition, version, ask["lm"].Split(' ')))
            return Answer.Of(new { er = Code.Conflict, vd = number, ti = at, dv = machine });
        int next = (known?.Version ?? 0) + 1;
        var now = ServerClock.Write(ask.Now);
        // the new one takes their room; all together have that of the longest game, which is five times a usual one
        store.Do($"""
            delete from copy where account={account} and edition={edition} and (version<={next - Kept} or {Packed.LongestGame - text.Length}<
                (select sum(length(text)) from copy later where later.account=copy.account and later.edition=copy.edition and later.version>=copy.version))
            """);
        store.Do($"insert into copy select {account}, {edition}, {next}, {now}, {device}, {text}, key from account where id={account.TrimStart('b')}");
        store.Do($"update account set seen={now} where id={account.TrimStart('b')}");
        return Answer.Of(new { er = Code.Good, vd = next, ti = now, dv = device });
    }

    /// <summary>A game knows the copies that it comes after by their marks, and the last one by its number, too. The marks count for more: an answer may have
    /// been lost, and on a server that was put back to an older day the same numbers come a second time.</summary>
    bool ComesAfterLast(string account, int edition, int version, string[] marks)
    {
        var kept = store.All($"select version, text from copy where account={account} and edition={edition} order by version desc", row =>
            (Version: row.GetInt32(0), Mark: Signatures.Digest(row.GetString(1))));
        int known = kept.FindIndex(copy => marks.Contains(copy.Mark));
        return known == 0 || known < 0 && kept[0].Version == version;
    }

    (int Version, string At, string Device)? Last(string account, int edition) =>
        store.All($"select version, at, device from copy where account={account} and edition={edition} order by version desc limit 1", row =>
            (row.GetInt32(0), row.GetString(1), row.GetString(2))) is [var last]
            ? last
            : null;

    static bool IsGame(string packed)
    {
        if (Packed.Unpack(packed, Packed.MostOfGame) is not { } text) return false;
        try
        {
            using var game = JsonDocument.Parse(text);
            return game.RootElement.GetProperty("listDataSaving") is { ValueKind: JsonValueKind.Array } parts && parts.GetArrayLength() >= 3
                && parts.EnumerateArray().All(part => part.GetProperty("key").GetString() != "" && part.GetProperty("value").GetString() is ['{', ..]);
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException) { return false; }
    }

    /// <summary>The latest copy that can be read. The disk may have damaged a text, which the database doesn't notice; such a copy is deleted.</summary>
    Answer Give(Question ask)
    {
        var (account, edition) = (ask["id"], ask.Whole("bv"));
        if (!players.IsOwnerOfAccount(ask, account)) return Code.WrongPassword;
        foreach (var copy in store.All($"select version, at, device, text from copy where account={account} and edition={edition} order by version desc",
            row => new { er = Code.Good, vd = row.GetInt32(0), ti = row.GetString(1), dv = row.GetString(2), dt = row.GetString(3) }))
        {
            if (IsGame(copy.dt)) return Answer.Of(copy);
            store.Do($"delete from copy where account={account} and edition={edition} and version={copy.vd}");
        }
        return Code.Unknown;
    }
}

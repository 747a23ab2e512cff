/*
 * Stores packed game saves per account and edition, and hands back the newest one that still reads
 * as a game. Save checks ownership and content, then asks Latest and ComesAfterLast whether the
 * upload continues what is stored; only then does it drop old rows and insert the new one. Restore
 * walks the same rows from newest to oldest. Both rely on IsGame, so a text is tested when it
 * arrives and again before it is returned.
 */
using System.Text.Json;

namespace Krelo.Server;

/// <summary>Backups of players' games. Invalid ones are refused, and those that would replace the backup of another game.</summary>
sealed class Backups(Store store, Players players)
{
    const int AnyVersion = -1000, MaxBackups = 5, Editions = 2, LongestDevice = 100;

    public void AddRoutes(RouteTable routes)
    {
        routes.Post("/backup/backup_data", Save, RouteOptions.Signature | RouteOptions.LongBody, "dt");
        routes.Post("/backup/restore_data", Restore, RouteOptions.Signature, "id");
    }

    GameResponse Save(GameRequest request)
    {
        var account = request["id"];
        var edition = request.Int("bv");
        var version = request.Int("vd");
        var text = request["dt"];
        var device = request["dv"];
        if (!players.IsOwnerOfAccount(request, account)) return ResultCode.WrongPassword;
        if (edition is < 0 or >= Editions || device.Length > LongestDevice || !IsGame(text))
            return ResultCode.Invalid;
        var known = Latest(account, edition);
        // A first backup has no known row and skips this check, as does a request whose vd is
        // -1000. The conflict answer describes the stored backup, and nothing has been written by
        // then.
        if (known is var (number, at, machine) && version != AnyVersion && !ComesAfterLast(account, edition, version, request["lm"].Split(' ')))
            return GameResponse.Of(new { er = ResultCode.Conflict, vd = number, ti = at, dv = machine });
        // Numbers start at 1. With 7 as the latest, next is 8 and versions up to 3 are deleted, so
        // 4 to 7 and the new one make five. It is computed before the deletion, since a long text
        // can push out all older rows.
        int next = (known?.Version ?? 0) + 1;
        var now = ServerClock.Write(request.Now);
        // Keeps at most 5 backups, and together no more than the length of the longest game.
        store.Execute($"""
            delete from copy where account={account} and edition={edition} and (version<={next - MaxBackups} or {CompressedText.MaxPackedGame - text.Length}<
                (select sum(length(text)) from copy later where later.account=copy.account and later.edition=copy.edition and later.version>=copy.version))
            """);
        store.Execute($"insert into copy select {account}, {edition}, {next}, {now}, {device}, {text}, key from account where id={Players.AccountNumber(account)}");
        store.Execute($"update account set seen={now} where id={Players.AccountNumber(account)}");
        return GameResponse.Of(new { er = ResultCode.Success, vd = next, ti = now, dv = device });
    }

    /// <summary>True if a game continues the latest backup. It sends the digests of its former backups, and the number of the last one. The digests have
    /// priority, as numbers repeat after the server's data were restored.</summary>
    bool ComesAfterLast(string account, int edition, int version, string[] marks)
    {
        var kept = store.Query($"select version, text from copy where account={account} and edition={edition} order by version desc", row =>
            (Version: row.GetInt32(0), Mark: Signatures.Digest(row.GetString(1))));
        int known = kept.FindIndex(copy => marks.Contains(copy.Mark));
        // Rows run from newest to oldest, so 0 means the newest digest was sent. With 7, 6 and 5
        // stored, a game that knows only the digest of 6 gets index 1 and is refused, even if it
        // sends version 7. The number decides only when no digest matches. kept[0] needs at least
        // one row, which Save ensures through Latest.
        return known == 0 || known < 0 && kept[0].Version == version;
    }

    (int Version, string At, string Device)? Latest(string account, int edition) =>
        store.Query($"select version, at, device from copy where account={account} and edition={edition} order by version desc limit 1", row =>
            (row.GetInt32(0), row.GetString(1), row.GetString(2))) is [var last]
            ? last
            : null;

    static bool IsGame(string packed)
    {
        if (CompressedText.Unpack(packed, CompressedText.MaxGame) is not { } text) return false;
        try
        {
            using var game = JsonDocument.Parse(text);
            // Missing properties and wrong JSON types throw, and the catch below turns that into
            // false. Of each value only the first character is checked.
            return game.RootElement.GetProperty("listDataSaving") is { ValueKind: JsonValueKind.Array } parts && parts.GetArrayLength() >= 3
                && parts.EnumerateArray().All(part => part.GetProperty("key").GetString() != "" && part.GetProperty("value").GetString() is ['{', ..]);
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException) { return false; }
    }

    /// <summary>Returns the latest readable backup. Damaged ones are deleted: the database doesn't notice changed letters in a text.</summary>
    GameResponse Restore(GameRequest request)
    {
        var account = request["id"];
        var edition = request.Int("bv");
        if (!players.IsOwnerOfAccount(request, account)) return ResultCode.WrongPassword;
        foreach (var copy in store.Query($"select version, at, device, text from copy where account={account} and edition={edition} order by version desc",
            row => new { er = ResultCode.Success, vd = row.GetInt32(0), ti = row.GetString(1), dv = row.GetString(2), dt = row.GetString(3) }))
        {
            if (IsGame(copy.dt)) return GameResponse.Of(copy);
            // Once this row is gone, the next Save is compared with an older backup.
            store.Execute($"delete from copy where account={account} and edition={edition} and version={copy.vd}");
        }
        return ResultCode.Unknown;
    }
}

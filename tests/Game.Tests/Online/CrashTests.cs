/*
 * Checks that stored data outlives a crash and that a damaged database is repaired. The first test
 * leaves the work to CrashTest.Run and judges its two counts. The second runs ServerProgram twice
 * on one temporary folder, and ExchangeIndexes spoils server.db while the first run is still
 * active, so the second run starts with the damage.
 */
using Krelo.Load;
using Microsoft.Data.Sqlite;

namespace Krelo.Tests.Online;

public class CrashTests
{
    [Fact]
    public async Task Confirmed_names_survive_a_crash()
    {
        var (confirmed, lost) = await CrashTest.Run(3);
        // Without this, a run that confirmed nothing would pass with nothing lost.
        Assert.True(confirmed > 0);
        Assert.Equal(0, lost);
    }

    /// <summary>The system service starts it again. The damage is of a kind that only a thorough check finds: two indexes have changed places.</summary>
    [Fact]
    public async Task Server_ends_when_it_finds_damage_and_the_next_start_repairs_it()
    {
        var folder = Directory.CreateTempSubdirectory("server").FullName;
        try
        {
            for (int start = 0; start < 2; start++)
            {
                using var server = new ServerProgram(folder);
                using var web = new HttpClient { BaseAddress = new(server.Address) };
                var player = new LoadClient(web, server, number: 1);
                for (int duel = 0; duel < 2; duel++) Assert.Equal(200, await player.Report());
                if (start > 0) break;
                ExchangeIndexes(Path.Combine(folder, "server.db"));
                Assert.Equal(401, await player.Report());
                Assert.Equal(1, server.WaitForEnd());
            }
        }
        finally { Directory.Delete(folder, true); }
    }

    static void ExchangeIndexes(string path)
    {
        using var line = new SqliteConnection($"Data Source={path};Pooling=False");
        line.Open();
        using var write = line.CreateCommand();
        // The update reads from the temporary copy, because the table itself could already hold a
        // new number when the second row is changed. Of the two names, the unequal one picks the
        // other row.
        write.CommandText = """
            pragma writable_schema=on;
            create temp table part as select name, rootpage from sqlite_master where name in ('week_points', 'week_player');
            update sqlite_master set rootpage=(select rootpage from part where part.name<>sqlite_master.name) where name in (select name from part);
            create table zz (x); -- the server reads the schema again
            """;
        write.ExecuteNonQuery();
    }
}

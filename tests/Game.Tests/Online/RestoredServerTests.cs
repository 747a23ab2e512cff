/*
 * Tests how backups go on after a server has returned to an older state of its files. Restart
 * stops the server, lets the test exchange files while nothing uses them, starts a server on the
 * same folder and connects the client to it. PlayAndBackUp then advances the game by a day and
 * tells whether the server took the backup.
 */
using Krelo.Engine;
using Krelo.Online;
using Krelo.Server;

namespace Krelo.Tests.Online;

/// <summary>The operator has restored older data of the server.</summary>
public sealed class RestoredServerTests : ServerTest
{
    /// <summary>
    /// Settings in which the client keeps its backup state. The test swaps both together to act as
    /// a second machine.
    /// </summary>
    const string BackupMarks = "SentCopies", Version = "KeyVersionData";

    readonly string folder = Directory.CreateTempSubdirectory("server").FullName, keptFolder = Directory.CreateTempSubdirectory("kept").FullName;
    GameServer? shared;

    public override void Dispose()
    {
        // Null if no test step has started a server. It must stop before its folder is deleted.
        shared?.DisposeAsync().AsTask().Wait();
        base.Dispose();
        foreach (var place in new[] { folder, keptFolder }) Directory.Delete(place, true);
    }

    void Restart(Action? meanwhile = null)
    {
        shared?.DisposeAsync().AsTask().Wait();
        meanwhile?.Invoke();
        shared = GameServer.Start(new() { Folder = folder, Clock = () => now }).GetAwaiter().GetResult();
        client.Connect(shared.Address,
            new() { password = shared.Secrets.Password, passwordCrypt = shared.Secrets.Phrase, consoleKey = shared.Secrets.ConsoleKey });
    }

    static void CopyAll(string from, string to)
    {
        // Empties the target first, so that files newer than the copy do not survive a restore.
        foreach (var old in Directory.GetFiles(to)) File.Delete(old);
        foreach (var file in Directory.GetFiles(from)) File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }

    bool PlayAndBackUp()
    {
        // A new day and a changed counter make each backup differ from the one before.
        now = now.AddDays(1);
        Hub.dataPlayerCreated.dayCollectR++;
        var game = new AllDataSaving();
        game.InitData();
        return Answer<bool>(done => client.BackupData(isAuto: true, Account.Instance.id, game.Pack(), done));
    }

    [Fact]
    public void Restored_server_accepts_backups_of_the_same_game_only()
    {
        var settings = stage.Service<Settings>();
        Restart();
        SignIn();
        Assert.True(PlayAndBackUp());
        Restart(() => CopyAll(folder, keptFolder));
        for (int day = 0; day < 3; day++) Assert.True(PlayAndBackUp());
        var other = (settings.GetText(BackupMarks), settings.GetInt(Version));  // a second machine that has continued the same game

        // The server is back at the first backup while the client has made four, and must still
        // accept the following ones.
        Restart(() => CopyAll(keptFolder, folder));
        for (int day = 0; day < 3; day++) Assert.True(PlayAndBackUp());
        // Both histories share the first backup and then have three of their own, so they are
        // equally long but differ in content.
        settings.SetText(BackupMarks, other.Item1);
        settings.SetInt(Version, other.Item2);
        Assert.False(PlayAndBackUp());                          // same number, but another game
    }
}

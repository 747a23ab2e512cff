/*
 * Checks that Settings keeps its values through restarts, damage, locks, full disks, a second
 * running game and sudden death of the process. A session is a Stage opened on a temporary folder;
 * disposing it writes the changes, and the next Open shows what reached the disk. The tests rely
 * on a set of names: settings is the current save, .old the one before, .new a save not yet
 * renamed, and .damaged1 and so on are broken files put aside. Many tests call SaveTwice first and
 * then harm these files, so that reading 2 means the current save and 1 the older copy.
 */
using System.Diagnostics;

namespace Krelo.Engine.Tests.Store;

public sealed class SettingsTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance for each test case, so cases do not share a folder.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("settings").FullName;

    string Main => Path.Combine(folder, "settings");

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// The caller has to dispose the stage before opening the folder again, or the new session
    /// counts as a second running game and cannot save.
    /// </summary>
    Stage Open(out Settings settings)
    {
        var stage = new Stage(new() { Data = folder });
        settings = stage.Service<Settings>();
        return stage;
    }

    /// <summary>Saves 1, then 2, in two sessions.</summary>
    void SaveTwice()
    {
        // Leaves 2 in the current save and 1 in the .old copy, since the second save turns the
        // first into the older one.
        for (int i = 1; i <= 2; i++)
            using (Open(out var settings)) settings.SetInt("number", i);
    }

    [Fact]
    public void Values_of_all_kinds_are_saved()
    {
        var text = string.Concat(Enumerable.Repeat("Họa sĩ 🖌 {\"a\":1}\n", 20_000));
        using (Open(out var settings))
        {
            settings.SetInt("money", 9_000_000_000);
            settings.SetFloat("level", -12.5f);
            settings.SetText("text", text);
            // Half of a surrogate pair cannot be encoded as UTF-8, so the replacement character
            // U+FFFD comes back and the rest of the save is unharmed.
            settings.SetText("half a sign", "\ud83d");
            settings.SetInt("gone", 1);
            settings.Remove("gone");
        }
        using (Open(out var settings))
        {
            // 9,000,000,000 does not fit an int, so GetInt gives the nearest int instead of
            // overflowing.
            Assert.Equal((9_000_000_000, int.MaxValue, -12.5f), (settings.GetLong("money"), settings.GetInt("money"), settings.GetFloat("level")));
            Assert.Equal((text, "\ufffd"), (settings.GetText("text"), settings.GetText("half a sign")));
            // A removed key gives the fallback value, and so does GetText for a key that holds a
            // number.
            Assert.Equal((false, 5, "none"), (settings.Has("gone"), settings.GetInt("gone", 5), settings.GetText("money", "none")));
        }
    }

    [Fact]
    public void First_start_creates_the_folder()
    {
        Directory.Delete(folder);
        using (Open(out var settings)) settings.SetInt("number", 1);
        using (Open(out var settings)) Assert.Equal((1, true, SettingsHealth.Good), (settings.GetInt("number"), settings.IsPersistent, settings.Health));
    }

    /// <summary>What follows, such as closing the graphics device, may fail.</summary>
    [Fact]
    public void Changes_made_while_quitting_are_saved_before_the_stage_is_disposed()
    {
        using var stage = Open(out var settings);
        stage.Quitting += () => settings.SetInt("number", 5);
        stage.Quit();
        // Copied before Dispose, which would save as well and so hide whether Quit had done it.
        // The copy is then put back, and the last session reads just what Quit wrote.
        File.Copy(Main, Main + ".copy");
        stage.Dispose();
        File.Move(Main + ".copy", Main, true);
        using (Open(out settings)) Assert.Equal(5, settings.GetInt("number"));
    }

    sealed class Shelf { public Dictionary<string, List<int>> books = new() { ["red"] = [1, 2] }; }

    [Fact]
    public void Dictionary_with_a_cached_key_collection_can_be_saved()
    {
        var shelf = new Shelf();
        // Reading Keys makes the dictionary keep a key collection that points back at the
        // dictionary. Code that copies an object by following its private fields would run in a
        // circle here.
        Assert.Single(shelf.books.Keys);
        using (Open(out var settings))
        {
            settings.SetRecord("shelf", shelf);
            settings.Flush();
            shelf.books["red"].Add(3);                     // too late for this save
        }
        using (Open(out var settings)) Assert.Equal([1, 2], Record.Read<Shelf>(settings.GetText("shelf")).books["red"]);
    }

    /// <summary>As virus scanners and backups do. Only Windows enforces such locks.</summary>
    [Theory, InlineData("", FileShare.None), InlineData("", FileShare.Read), InlineData(".old", FileShare.Read)]
    public void File_that_another_program_opens_for_a_moment_is_still_read_and_written(string suffix, FileShare share)
    {
        SaveTwice();
        // The file is held open for 200 ms while the session starts, and again below while it
        // ends, so both reading and writing have to be retried rather than given up.
        Look();
        using (Open(out var settings))
        {
            Assert.Equal((2, SettingsHealth.Good), (settings.GetInt("number"), settings.Health));
            settings.SetInt("number", 3);
            Look();
        }
        using (Open(out var settings)) Assert.Equal(3, settings.GetInt("number"));

        void Look()
        {
            var open = File.Open(Main + suffix, FileMode.Open, FileAccess.Read, share);
            new Thread(() => { Thread.Sleep(200); open.Dispose(); }).Start();     // not on the thread pool, which other tests may keep busy
        }
    }

    sealed class Bag
    {
        public string name = "bag";
        public List<Bag>? inner = [];
        public int[] numbers = [1, 2];
        /// <summary>
        /// Points back at the bag itself in the test, so taking a copy has to leave this field out
        /// just as writing does, or it would not end.
        /// </summary>
        [NonSerialized] public Bag? owner;
    }

    [Fact]
    public void Record_is_saved_as_it_was_at_the_end_of_the_update()
    {
        var bag = new Bag { inner = [new(), new() { inner = null }] };
        bag.owner = bag;
        string saved;
        using (var stage = Open(out var settings))
        {
            settings.SetRecord("bag", bag);
            bag.inner[0].name = "late";                    // still within the same update
            saved = Record.Write(bag);
            Assert.Equal(saved, settings.GetText("bag"));
            // The end of the update fixes the state of the record. The changes below reach a
            // nested object, an array and a list, so a copy of the top level alone would not pass.
            stage.Update();
            bag.inner[0].name = "too late";
            bag.inner[1].numbers[1] = 9;
            bag.inner.Clear();
            Assert.Equal(saved, settings.GetText("bag"));
            // A record still waiting to be written must not win over a later SetText or Remove for
            // the same key.
            settings.SetRecord("other", bag);
            settings.SetText("other", "a text");
            settings.SetRecord("gone", bag);
            settings.Remove("gone");
        }
        using (Open(out var settings))
            Assert.Equal((saved, "a text", false), (settings.GetText("bag"), settings.GetText("other"), settings.Has("gone")));
    }

    [Fact]
    public void Changes_are_saved_automatically()
    {
        using var stage = Open(out var settings);
        settings.SetInt("number", 3);
        var patience = Stopwatch.StartNew();
        // Updates have to go on, with short pauses that give a background write time to finish.
        // The limit of 120 seconds keeps a failure from hanging the run.
        while (!File.Exists(Main) && patience.Elapsed.TotalSeconds < 120) { stage.Update(); Thread.Sleep(1); }
        Assert.True(File.Exists(Main));
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("flipped")]
    [InlineData("empty")]
    [InlineData("longer")]
    [InlineData("zeros")]
    public void Damaged_file_is_renamed_and_the_last_good_copy_is_restored(string harm)
    {
        SaveTwice();
        var bytes = File.ReadAllBytes(Main);
        // Length and content both have to be checked on loading: one case changes a single bit in
        // byte 20, one appends a zero byte, and one keeps the length but clears the content.
        switch (harm)
        {
            case "cut": bytes = bytes[..^3]; break;
            case "flipped": bytes[20] ^= 4; break;
            case "empty": bytes = []; break;
            case "longer": bytes = [.. bytes, 0]; break;
            case "zeros": Array.Clear(bytes); break;
        }
        File.WriteAllBytes(Main, bytes);
        for (int start = 1; start <= 2; start++)
            using (Open(out var settings))
            {
                // The first start falls back to the older save, hence 1, and reports it. The
                // second finds a sound file again, so the report does not repeat.
                Assert.Equal((1, start == 1 ? SettingsHealth.Restored : SettingsHealth.Good), (settings.GetInt("number"), settings.Health));
                settings.SetInt("other", start);
            }
        Assert.Equal(bytes, File.ReadAllBytes(Main + ".damaged1"));
    }

    /// <summary>The power failed after a save was complete and before it was renamed.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Complete_save_is_used_even_if_it_was_not_renamed(bool hasOlder)
    {
        SaveTwice();
        // Leaves the complete save under its temporary name, with or without an older one beside
        // it. Loading has to prefer it to .old, so 2 is expected and not 1, and has to finish the
        // renaming.
        File.Move(Main, Main + ".new");
        if (!hasOlder) File.Delete(Main + ".old");
        for (int start = 1; start <= 2; start++)
            using (Open(out var settings))
            {
                Assert.Equal((2, SettingsHealth.Good, true), (settings.GetInt("number"), settings.Health, File.Exists(Main)));
                settings.SetInt("other", start);
            }
    }

    [Fact]
    public void Locked_file_is_not_taken_for_an_empty_one()
    {
        SaveTwice();
        using var other = File.Open(Main, FileMode.Open, FileAccess.Read, FileShare.None);         // locked for longer than the game retries
        // The 1 comes from the .old copy. Had the locked file been taken for empty, the number
        // would be missing and GetInt would not give 1.
        using (Open(out var settings)) Assert.Equal(1, settings.GetInt("number"));
    }

    [Fact]
    public void Damaged_file_that_cannot_be_renamed_is_never_overwritten()
    {
        SaveTwice();
        File.WriteAllText(Main, "?");
        // A directory under that name makes the renaming fail. The session then works with the
        // older values but saves nothing, so the 9 set below is lost and the damaged file stays as
        // it was.
        Directory.CreateDirectory(Main + ".damaged1");     // the new name is taken
        using (Open(out var settings))
        {
            Assert.Equal((1, false, SettingsHealth.NotKept), (settings.GetInt("number"), settings.IsPersistent, settings.Health));
            settings.SetInt("number", 9);
        }
        Assert.Equal("?", File.ReadAllText(Main));
    }

    [Fact]
    public void Without_a_good_copy_the_game_starts_anew_and_keeps_the_damaged_files()
    {
        SaveTwice();
        File.WriteAllText(Main, "?");
        File.WriteAllText(Main + ".old", "??");
        using var stage = Open(out var settings);
        Assert.Equal((SettingsHealth.Lost, false), (settings.Health, settings.Has("number")));
        // The current save is put aside first and the older copy second, so the numbers tell which
        // was which.
        Assert.Equal(["?", "??"], new[] { Main + ".damaged1", Main + ".damaged2" }.Select(File.ReadAllText));
    }

    [Fact]
    public void Second_running_game_reads_but_does_not_write()
    {
        SaveTwice();
        // Stays open while the second session runs, and so keeps the right to write. The second
        // one gets the values but its 99 must not reach the disk.
        using var first = Open(out var own);
        using (Open(out var other))
        {
            Assert.Equal((2, true, SettingsHealth.NotKept), (other.GetInt("number"), own.IsPersistent, other.Health));
            Assert.Equal((SaveError.None, SaveError.OtherGame), (own.SaveError, other.SaveError));
            other.SetInt("number", 99);
        }
        own.SetInt("more", 1);
        first.Dispose();
        using var next = Open(out var settings);
        Assert.Equal((2, 1), (settings.GetInt("number"), settings.GetInt("more")));
    }

    [Fact]
    public void Second_running_game_takes_over_once_the_first_has_ended()
    {
        SaveTwice();
        using var first = Open(out var own);
        using (var second = Open(out var other))
        {
            other.SetInt("number", 99);
            // Refused as long as the first session is open. After that TakeOver reads the disk
            // again, so the 7 saved by the first replaces the 99 set here without the right to
            // save.
            Assert.False(other.TakeOver());
            own.SetInt("number", 7);
            first.Dispose();
            Assert.True(other.TakeOver());
            Assert.Equal((7, true, SaveError.None), (other.GetInt("number"), other.IsPersistent, other.SaveError));
            other.SetInt("more", 1);
        }
        using var next = Open(out var settings);
        Assert.Equal((7, 1), (settings.GetInt("number"), settings.GetInt("more")));
    }

    [Theory, InlineData(SaveError.Refused), InlineData(SaveError.DiskFull)]
    public void Failed_save_succeeds_once_the_disk_can_be_written(SaveError why)
    {
        const string FullDisk = "/dev/full";
        if (why == SaveError.DiskFull && !File.Exists(FullDisk)) return;         // exists only on Linux
        using (Open(out var settings))
        {
            // Writing through this link fails as if the disk were full, because /dev/full refuses
            // data with that error.
            if (why == SaveError.DiskFull) File.CreateSymbolicLink(Main + ".new", FullDisk);
            else Directory.CreateDirectory(Main + ".new"); // the name is taken, so no file can be written there
            settings.SetInt("number", 4);
            // A failed Flush does not throw but reports through SaveError. The change stays
            // pending, so the second Flush writes it without another SetInt.
            settings.Flush();
            Assert.Equal((false, why), (File.Exists(Main), settings.SaveError));
            if (why == SaveError.DiskFull) File.Delete(Main + ".new");
            else Directory.Delete(Main + ".new");
            settings.Flush();
            Assert.Equal(SaveError.None, settings.SaveError);
        }
        using (Open(out var settings)) Assert.Equal(4, settings.GetInt("number"));
    }

    [Fact]
    public async Task Killing_the_program_at_any_moment_loses_no_finished_save_and_mixes_none()
    {
        const int Lanes = 4, Kills = 13;
        await Task.WhenAll(Enumerable.Range(0, Lanes).Select(lane => Task.Run(() =>
        {
            // Lanes run in parallel, so they need separate folders; two savers in one folder would
            // count as two running games.
            var own = Path.Combine(folder, $"{lane}");
            var random = new Random(lane);
            int finished = 0;
            // Goes on for up to 260 rounds while no save has finished, since without one the test
            // would prove nothing.
            for (int i = 0; i < Kills || finished == 0 && i < 20 * Kills; i++)      // a busy machine may save late
            {
                using var saver = Process.Start(new ProcessStartInfo("dotnet", [typeof(Saver).Assembly.Location, own]) { RedirectStandardOutput = true })!;
                try
                {
                    var first = saver.StandardOutput.ReadLine();
                    // Saver first prints the number it found on disk. If values of different saves
                    // are mixed it prints a message instead, which fails to parse and is shown as
                    // the reason.
                    Assert.True(int.TryParse(first, out int found), first);
                    // One more than the last number seen is allowed, because the kill can fall
                    // between the finished save and its printing. With 7 seen, 7 or 8 may be
                    // found; 6 would be a lost save.
                    Assert.InRange(found, finished, finished + 1);
                    finished = found;
                    // so that there is progress even on a busy machine
                    if (i % 3 == 2 && int.TryParse(saver.StandardOutput.ReadLine(), out int saved))
                        finished = saved;
                    Thread.Sleep(random.Next(30));
                }
                finally { saver.Kill(); }
                // Reads what was printed before the kill. The comparison with finished + 1 rejects
                // a line cut short, such as 1 instead of 14 after 13.
                while (saver.StandardOutput.ReadLine() is { } line)
                    if (int.TryParse(line, out int number) && number == finished + 1) finished = number;
                // The next saver needs the folder, so the killed one has to be gone before the
                // next round.
                saver.WaitForExit();
            }
            Assert.True(finished > 0);
        })));
    }
}

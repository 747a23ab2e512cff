/*
 * Spoils stored records of a profile in many ways and checks that loading brings back the same
 * wealth from a copy, or reports the loss where there is no copy. Store makes a good set of
 * records, Damage spoils one of them, and Load goes through a start of the game including its
 * saving. That saving matters, because a badly loaded profile could overwrite the good copies. The
 * last test covers records still stored under an older key.
 */
using System.Text.Json.Nodes;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Profile;

/// <summary>Tests with damaged records of the player.</summary>
public class DamagedRecordTests : ProfileTest
{
    /// <summary>
    /// The account, the list of created players and the player in slot 0. Copies and damaged texts
    /// are stored under the same key with a suffix.
    /// </summary>
    static readonly string[] keys = [UtilityGame.DataAccountObscured, UtilityGame.DataCreatePlayerObscured, UtilityGame.DataPlayerObscured + 0];

    /// <summary>Creates and stores a profile, and starts the game twice so that both copies exist.</summary>
    Dictionary<string, string> Store()
    {
        Play();
        Wallet.AddResource([Coins(TypeResourcesValue.Gold, 7000), new(TypeResources.Materials, 3, 250), new(TypeResources.Accessory, 2, 2)], save: true);
        Hub.UpdateLevelPlayer(12, 3);
        Counter.AddKilledMonster(4, 9, 100);
        Hero.skillData = [new(indexSkill: 0, level: 3, indexSelect: 1, isEquip: true, isSelect: true)];
        Hub.SaveDataToLocalAllSlot();
        for (int start = 0; start < 2; start++) Load();
        return keys.SelectMany(key => new[] { key, key + ".copy", key + ".copy2" }).Where(Settings.Has).ToDictionary(key => key, key => Settings.GetText(key));
    }

    /// <summary>
    /// The list of players can be empty if its record was lost, so a player is selected only if
    /// there is one.
    /// </summary>
    void Load()
    {
        stage.Update();
        Hub.LoadPlayerCreated();
        if (Player.listPlayerCreated.Count > 0) Hub.SelectPlayerStartGame(0);
        Hub.SaveDataToLocalAllSlot();
        stage.Update();
    }

    (long, long, int, int) Wealth =>
        (Wallet.GetResourceGold(), Wallet.GetCountItemByIdItem(TypeResources.Materials, 3), Wallet.GetResourceAccessory().Count, Hub.HeroLv.Lv);

    [Fact]
    public void Damaged_records_are_restored_from_copies()
    {
        var store = Store();
        var wealth = Wealth;
        // A fixed seed repeats the same damage in each run, so a failure can be reproduced.
        var random = new Random(1);
        int restored = 0;
        for (int round = 0; round < 400; round++)
        {
            // The key changes each round and the kind of damage every three rounds, so 24 rounds
            // go through all pairs of 3 keys and 8 kinds.
            var key = keys[round % keys.Length];
            var spoilt = Damage(store[key], round / keys.Length % 8, random);
            // Removes what the previous round left, including its ".damaged1" text, before the
            // good set is put back and one record spoilt.
            Settings.RemoveAll();
            foreach (var (name, text) in store) Settings.SetText(name, text);
            Settings.SetText(key, spoilt);
            Load();
            var copies = new[] { key + ".copy", key + ".copy2" }.Select(name => StringCompressor.DecompressString(Settings.GetText(name)));
            Assert.True(copies.Contains(store[key]), $"The good copy of {key} is gone after: {spoilt}");
            // Some damage leaves a readable record, such as a flipped bit in a digit. Nothing is
            // restored then, so wealth is not compared, but the good copy must exist in any case.
            if (RecordStore.Instance.Health == RecordHealth.Good) continue;
            restored++;
            Assert.Equal((RecordHealth.Restored, wealth, spoilt), (RecordStore.Instance.Health, Wealth, Settings.GetText(key + ".damaged1")));
        }
        // Keeps the test from passing when hardly any damage is noticed.
        Assert.InRange(restored, 150, 400);
    }

    static string Damage(string text, int kind, Random random)
    {
        // Lies between the second and the last but one character, so both parts of a cut contain
        // something.
        int at = random.Next(1, text.Length - 1);
        switch (kind)
        {
            case 0: return text[..at];                                                              // truncated
            case 1: return text[at..];
            case 2: return text[..at] + (char)(text[at] ^ 1 << random.Next(7)) + text[(at + 1)..];    // a flipped bit
            // Overwrites up to 64 characters and keeps the length.
            case 3: return text[..at] + new string('\0', Math.Min(64, text.Length - at)) + text[Math.Min(text.Length, at + 64)..];
            // The second part starts before the cut, so some text is repeated: "abcdef" cut at 4
            // and continued from 2 becomes "abcdcdef".
            case 4: return text[..at] + text[random.Next(at)..];                                      // parts joined wrongly
        }
        var record = JsonNode.Parse(text)!;
        var place = record.AsObject();
        // Goes one level deeper with a chance of two in three. Only objects with fields are
        // entered, so there is a field to choose afterwards. The place remains part of the record,
        // so changing it changes the text returned.
        while (place.Where(field => field.Value is JsonObject { Count: > 0 }).ToArray() is { Length: > 0 } inner && random.Next(3) > 0)
            place = inner[random.Next(inner.Length)].Value!.AsObject();
        var name = place.ElementAt(random.Next(place.Count)).Key;
        // The number 1e30 is valid JSON but too large for an int or a long.
        if (kind == 5) place[name] = random.Next(3) switch { 0 => "many", 1 => new JsonArray(1, "x"), _ => 1e30 };     // wrong type
        else if (kind == 6) place[name] = null;
        else place.Remove(name);
        return record.ToJsonString();
    }

    [Fact]
    public void Damaged_record_without_a_copy_is_kept_and_reported()
    {
        Begin((UtilityGame.DataCreatePlayerObscured, "{\"_gold\":12"));
        Play();
        stage.Scenes.Load("scene");
        RunFor(1);
        // The damaged text must be kept unchanged, and the player is told exactly once.
        Assert.Equal(("{\"_gold\":12", Localize.GetLocalizedString("profile_lost")),
            (Settings.GetText(UtilityGame.DataCreatePlayerObscured + ".damaged1"), Assert.Single(profileNeeds.Said)));
    }

    [Fact]
    public void Record_under_an_old_key_is_moved_once()
    {
        Play();
        var old = Record.Write(new DataPlayer { namePlayer = "Old", _lvPlayer = 4 });
        Restart(UtilityGame.DataPlayerObscured + 0);
        Settings.SetText("dataPlayer0", old);
        Play();
        Assert.Equal(("Old", 4, false, true), (Hero.Name, Hero.Level, Settings.Has("dataPlayer0"), Settings.Has("dataPlayerObscured0")));
        // The new key now holds a record, so the old one must be neither read nor removed.
        Settings.SetText("dataPlayer0", "another");
        Hub.LoadPlayerCreated();
        Assert.Equal(("Old", "another"), (Player.listPlayerCreated[0].dataPlayer!.Name, Settings.GetText("dataPlayer0")));
    }
}

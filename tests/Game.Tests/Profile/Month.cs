/*
 * Plays a profile at random as a console program, saving it every turn and printing what a later
 * start can be compared with. Unless the first argument is buy or learn, Main builds a stage on
 * the data named in args[0], loads the profile and reports what it found. It then repeats turns of
 * ChangeSomething, save and Checksum for 20 seconds, or until the process is killed. The turn and
 * day numbers are kept in the settings, so they continue after a restart, and a "found" line can
 * be matched with the "turn" line of the same number.
 */
using System.Security.Cryptography;
using System.Text;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;
using Record = Krelo.Engine.Record;

namespace Krelo.Tests.Profile;

/// <summary>Entry point when this assembly runs as a program: plays day after day, prints checksums of the data to be saved and reports which saves are on
/// disk, until it is killed.</summary>
static class Month
{
    static readonly DateTime first = new(2026, 5, 1, 9, 0, 0);

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static DataCreatePlayer Player => Hub.dataPlayerCreated;
    static ObjectDataManager Data => ObjectDataManager.Instance;
    static AccessoriesData Things => Data.accessoriesData;

    static void Main(string[] args)
    {
        // Both modes take a text and a number; the mere presence of a fourth argument passes true.
        if (args[0] == "buy")
        {
            BuyerProcess.Run(args[1], int.Parse(args[2]), args.Length > 3);
            return;
        }
        if (args[0] == "learn")
        {
            PurchaseProcess.Run(args[1], int.Parse(args[2]), args.Length > 3);
            return;
        }
        // Must be taken before SetOut, or the reports would vanish along with the log.
        var report = Console.Out;
        Console.SetOut(TextWriter.Null);                   // hides the game's log
        var today = first;
        // The lambda reads the variable at each call, so assigning today later moves the game's
        // clock.
        using var stage = new Stage(new() { Data = args[0], Seed = int.Parse(args[1]), Calendar = () => today });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        ProfileParts.Register(stage);
        var settings = stage.Service<Settings>();
        int turn = settings.GetInt("turn"), day = settings.GetInt("day");
        // Restores the clock before loading; a stored day of 3 gives 72 hours after first.
        today = first.AddDays(day);
        Hub.LoadPlayerCreated();
        // Comes before a hero is created or changed, so the checksum describes what was loaded.
        report.WriteLine($"found {turn} {day} {Checksum()} {RecordStore.Instance.Health} {settings.Health};");
        if (Player.listPlayerCreated.Count == 0) Hub.CreateHero(0, "Anna");
        Player.accumulateSpendLocal = Math.Max(1, Player.accumulateSpendLocal);         // otherwise the next start calculates it from the money spent
        Hub.SelectPlayerStartGame(0);
        foreach (var id in Enum.GetValues<EventID>()) Hub.RegisterListener(id, (_, _) => { });

        var dice = stage.Random;
        // Real time is checked between turns, so a turn that has begun is completed.
        for (var life = System.Diagnostics.Stopwatch.StartNew(); life.Elapsed.TotalSeconds < 20;)
        {
            for (int deeds = dice.Next(1, 4); deeds > 0; deeds--) ChangeSomething(dice);
            if (dice.Next(3) == 0)
            {
                today = first.AddDays(++day);
                GameCounter.Instance.ResetGameCounter();
                UtilityGame.currentTimeServerTimeZoneZero = today;
                UtilityGame.haveTimeServer = true;
                Hub.CheckStamina();
                Hub.ClampDailyReward();
            }
            // Stored under the number that is printed below, which ties the checksum to this save.
            settings.SetInt("turn", ++turn);
            settings.SetInt("day", day);
            Hub.SaveDataToLocalAllSlot();
            report.WriteLine($"turn {turn} {Checksum()};");
            stage.Update();
            if (dice.Next(4) != 0) continue;
            // "safe" is printed after Flush has returned, so a reader can expect this turn or a
            // later one on disk.
            settings.Flush();
            report.WriteLine($"safe {turn};");
        }
    }

    static void ChangeSomething(Random dice)
    {
        int id = dice.Next(30), amount = dice.Next(1, 2000);
        // Cases 6, 7, 12 and 13 have guards; if the guard fails, no case matches and the call
        // changes nothing.
        switch (dice.Next(14))
        {
            case 0: Wallet.AddResource(TypeResources.Resources, dice.Next(8), amount, save: true); break;
            case 1: Wallet.SubResource(TypeResources.Resources, dice.Next(8), amount, dice.Next(2) == 0); break;
            case 2: Wallet.IAPSuccess(Pick(dice, Data.listItemShopTabSoul), isSpendMoney: true); break;
            case 3: Wallet.IAPSuccess(Pick(dice, Data.listPackageData)); break;
            case 4: Wallet.BuyResourceByIngameMoney(new(TypeResources.Materials, id, 3), new(TypeResources.Resources, 0, amount)); break;
            case 5: Wallet.AddResource([new(TypeResources.Accessory, Pick(dice, Things.listAccessoriesData).id, 1),
                new(TypeResources.Materials, Pick(dice, Things.listMaterialData).id, amount)], save: true); break;
            case 6 when Wallet.GetResourceAccessory() is { Count: > 0 } charms:
                var charm = Pick(dice, charms);
                // Raises the level on the inventory's own object; Main's save at the end of the
                // turn stores it.
                if (dice.Next(2) == 0) charm.level++;
                else Wallet.SubResource(TypeResources.Accessory, charm.idOnInventory, 1, save: true);
                break;
            // The same charm can land in both places; Checksum clears the second one.
            case 7 when Wallet.GetResourceAccessory() is { Count: > 0 } charms: Hub.GetCurrDataPlayerCreated().IdAccessory[dice.Next(2)] = Pick(dice,
                charms).idOnInventory; break;
            case 8: Hub.UpdateLevelPlayer(Math.Min(Hub.HeroLv.Lv + dice.Next(3), 499), dice.Next(50)); break;
            case 9: GameCounter.Instance.AddKilledMonster(dice.Next(48), 1, amount); break;
            case 10: Wallet.AddAllPowerUp(TypeMode.TrickMode, 1); break;
            case 11: Hub.SetSkinOwned(dice.Next(5), dice.Next(8)); break;
            case 12 when Player.listPlayerCreated.Count < 12:
                Hub.CreateHero(dice.Next(5), $"Hero {amount}");
                Hub.SelectPlayerStartGame(dice.Next(Player.listPlayerCreated.Count));
                break;
            // RemovePlayer takes the hero's indexCreate, but selecting takes a list position.
            // Selecting again matters because the removed hero may have been the current one.
            case 13 when Player.listPlayerCreated.Count > 3:
                Hub.RemovePlayer(Pick(dice, Player.listPlayerCreated).indexCreate);
                Hub.SelectPlayerStartGame(dice.Next(Player.listPlayerCreated.Count));
                break;
        }
    }

    /// <summary>
    /// Throws on an empty list, hence the Count guards above.
    /// </summary>
    static T Pick<T>(Random dice, List<T> from) => from[dice.Next(from.Count)];

    /// <summary>Checksum of all data of the player.</summary>
    static string Checksum()
    {
        // Currencies with a balance of 0 may or may not have an entry.
        Player.Inventory.resources.RemoveAll(currency => currency.value == 0);
        // Sorted by id, so that the order of the entries does not affect the checksum.
        Player.Inventory.resources.Sort((a, b) => a.idItem.CompareTo(b.idItem));
        var all = new StringBuilder(Record.Write(Hub.dataAccount));
        // Also tidies the live slots: [4, 4] becomes [4, -1], and an id missing from the inventory
        // becomes -1.
        foreach (var slot in Player.listPlayerCreated)
        {
            // Equipped charms that were sold are only removed at the next start.
            slot.IdAccessory = [.. slot.IdAccessory.Select((id, i) =>
                slot.IdAccessory.IndexOf(id) == i && Player.Inventory.accessories.Exists(item => item.idOnInventory == id) ? id : -1)];
            all.Append(slot.dataPlayer?.Name == null ? "" : Record.Write(slot.dataPlayer));
        }
        // Player is written after the loop, with its slots tidied. The first 8 bytes of the hash
        // give 16 hex digits.
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(all.Append(Record.Write(Player)).ToString())), 0, 8);
    }
}

/*
 * Plays one life of the game on the data folder it is given. Run registers the parts, then either
 * checks the data of the previous life or, in an empty folder, creates a rich hero. After that it
 * buys at random, reports "open" once some purchases are on disk, and goes on until it is killed.
 * Check works out the balances that the first hero should have from what he owns, so BuySomething
 * must leave him selected and use only prices that Check counts.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Skills;
using Krelo.Ui;

namespace Krelo.Tests.HeroRooms;

/// <summary>Child process of <see cref="KilledWhileLearningTests"/>: buys levels, skills and costumes, and creates and deletes heroes, until it is
/// killed.</summary>
static class PurchaseProcess
{
    const int Gold = 200_000_000, Soul = 900_000;

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;
    static ObjectDataManager Tables => ObjectDataManager.Instance;

    public static void Run(string folder, int seed, bool isLast)
    {
        // Kept before the output is silenced, because the parent process reads the report lines
        // from it.
        var report = Console.Out;
        Console.SetOut(TextWriter.Null);                   // suppress the game's log
        using var stage = new Stage(new() { Data = folder, Seed = seed, Calendar = () => new(2026, 5, 1) });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        ProfileParts.Register(stage);
        ServiceParts.Register(stage);
        ModeParts.Register(stage);
        HeroRoomsParts.Register(stage);
        stage.Scenes.Register("street", () => new SceneObject("street").Add<PanelController>());
        // Counts the question about closing a branch as already asked. BuySomething learns skills
        // without answering one.
        stage.Service<Settings>().SetInt(UtilityGame.FirstBranchPoint, 1);
        Hub.LoadPlayerCreated();
        // The check runs before this life buys anything, so it sees just what the previous one
        // left on disk.
        if (Hub.dataPlayerCreated.listPlayerCreated.Count > 0) report.WriteLine("found " + Check(stage));
        else
        {
            // Given only once per folder. Check adds the same amounts to the starting balances of
            // the hero.
            Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, Gold, save: false);
            Wallet.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, Soul, save: false);
            Hub.CreateHero(0, "Anna");
            Hub.SelectPlayerStartGame(0);
            Hub.HeroLv.SetLevel(400);
        }
        // The last life only reports. Buying more would change data that nobody checks afterwards.
        if (isLast) return;
        Hub.SelectPlayerStartGame(0);
        stage.Scenes.Load("street");
        stage.Update();
        stage.Update();
        for (int i = 0; i < 12; i++) BuySomething(stage.Random);     // warm up before the kill timer starts
        // Writes the warm-up purchases to disk, so that even a kill right after "open" leaves
        // something to check.
        stage.Service<Settings>().Flush();
        report.WriteLine("open");
        // The parent usually kills much sooner. The limit of 20 seconds ends the process if no
        // kill comes.
        for (var life = System.Diagnostics.Stopwatch.StartNew(); life.Elapsed.TotalSeconds < 20;)
        {
            BuySomething(stage.Random);
            // Zero to two updates move the kill to varying points between a purchase and its
            // delayed writing.
            for (int i = stage.Random.Next(3); i > 0; i--) stage.Update();
            if (stage.Random.Next(3) == 0) stage.Service<Settings>().Flush();          // settings are normally written after a delay
        }
    }

    static T Window<T>(TypeWindowInMainMenu type) where T : MainMenuBasePanel => (T)PanelController.Instance!.GetPanelPopup(type)!;

    /// <summary>Makes a random purchase. Equipment is paid in gold and everything else in souls, so that both balances can be checked.</summary>
    static void BuySomething(Random random)
    {
        switch (random.Next(5))
        {
            // Adds 0 to 3 to the weapon, which reaches the four kinds of equipment. They get two
            // of the five numbers and so come up most often.
            case 0 or 1: Window<ControlUIUpdateChar>(TypeWindowInMainMenu.Update).OnClickUpgrade(EquipmentType.Weapon + random.Next(4),
                TypeResourcesValue.Gold); break;
            case 2:
                SkillTree.Instance.Build();
                var skills = Window<ControlUISKillUpPlayer>(TypeWindowInMainMenu.Skill);
                skills.SetInfoSelectedSkill(random.Next(UtilityGame.MAX_SKILL));
                skills.CheckUpgradeSkill((int)TypeResourcesValue.Soul);
                break;
            case 3:
                var skin = Tables.GetListSkinData(0)[random.Next(7)];
                // An owned costume is skipped, because Check counts its price once.
                if (CostumeListController.IsOwned(skin)) break;
                CostumeListController.BuyGem(skin);
                PopupManager.Instance.controlNotification.ClickBtnYes();
                PopupManager.Instance.CloseNotificationPopUp(isImidiate: true);
                break;
            // Deletes the last hero if there are at least two. With only one the guard fails and
            // the default case creates another, so the first hero is never removed.
            case 4 when Hub.dataPlayerCreated.listPlayerCreated is { Count: > 1 } slots: Hub.RemovePlayer(slots[^1].indexCreate); break;
            default:
                Hub.CreateHero(1, "Ben");
                // Switches to the new hero and back, since all purchases have to go to the first
                // one.
                Hub.SelectPlayerStartGame(Hub.dataPlayerCreated.listPlayerCreated.Count - 1);
                Hub.SelectPlayerStartGame(0);
                break;
        }
    }

    /// <summary>Compares the balances with the purchases, and the hero records with the list of heroes. Returns a line that starts with "good" or
    /// "bad".</summary>
    static string Check(Stage stage)
    {
        var slot = Hub.dataPlayerCreated.listPlayerCreated[0];
        var record = slot.dataPlayer!;
        var start = Tables.dataCreatePlayer;
        int[] gear = [record.itemWeapon.level, record.itemArmor.level, record.itemRing.level, record.itemVong.level];
        // Level n was reached by paying the prices of rows 0 to n - 1: level 3 costs rows 0, 1 and
        // 2. The sums are taken as long, since many levels could exceed an int.
        long gold = start.gold + Gold - gear.Sum(level => Enumerable.Range(0, level).Sum(i => (long)Tables.equipmentCollection.GetDataLevel(i)!.PriceGold));
        // Skills follow the same rule with the soul prices of their tiers; each owned costume is
        // subtracted once.
        long soul = start.soul
            + Soul - record.skillData.Sum(skill => Enumerable.Range(0, skill.level).Sum(i => (long)Tables.GetTier(skill.indexSkill, i).soulUpgrade))
            - Tables.GetListSkinData(0).Where(CostumeListController.IsOwned).Sum(skin => (long)skin.Soul);
        if ((gold, soul) != (Wallet.GetResourceGold(), Wallet.GetResourceSoul()))
            return $"bad: due {(gold, soul)}, has {(Wallet.GetResourceGold(), Wallet.GetResourceSoul())}";
        // Equipment levels are stored both in the hero's record and in his entry in the list, and
        // a crash must not leave them apart.
        if (!gear.SequenceEqual([slot.LvWeapon, slot.LvArmor, slot.LvRing, slot.LvVong])) return "bad: two records differ";
        var ids = Hub.dataPlayerCreated.listPlayerCreated.Select(hero => hero.indexCreate).ToHashSet();
        // A saved record must exist exactly for the heroes in the list. A record without an entry,
        // or an entry without a record, means that a creation or deletion was only half written.
        for (int id = 0; id < 400; id++)
            if (stage.Service<Settings>().Has(UtilityGame.DataPlayerObscured + id) != ids.Contains(id)) return $"bad: hero {id} is half there";
        // The parent reads the first number as the sum of equipment levels, so its position
        // matters.
        return $"good {gear.Sum()} {record.skillData.Sum(skill => skill.level)} {ids.Count}";
    }
}

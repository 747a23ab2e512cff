/*
 * Lets ten simulated players live through two days each and compares what they met with
 * "lives.txt". Each row of the table supplies the callbacks, dates and slot for one
 * PlayerSimulation, which plays the days in the listed order and then visits the heroes. The lives
 * run in parallel and put their notes, paired with the player's name, into one shared bag. After
 * the last life, equal notes are merged, and those ending with a tab get a list of the players who
 * met them.
 */
using System.Collections.Concurrent;
using Krelo.Boot;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Tests.Profile;

namespace Krelo.Gallery.Tests;

/// <summary>Ten simulated players with different progress and wealth press every button on two days each. "lives.txt" lists what that changes.</summary>
public class LivesTests
{
    /// <summary>
    /// Begin creates the save, Arrive sets the wallet, and Live, if given, makes progress. Days are
    /// ISO dates without a time, because the test appends noon to them. Slot is passed to each
    /// visit and must be the slot of the hero that Begin has prepared.
    /// </summary>
    sealed record Person(string Name, Action Begin, Action Arrive, string[] Days, Action? Live = null, int Slot = 0);

    /// <summary>
    /// The names appear in the summary, so renaming or adding a player changes its lines.
    /// DescribePlayers also takes the length of this array as the number of all players. Dates
    /// needn't ascend: one player goes from 10 July back to 8 July.
    /// </summary>
    static readonly Person[] people =
    [
        new("newcomer", () => Menus.CreatePlayer(0), () => { }, ["2026-06-01", "2026-06-02"]),
        new("leaves in autumn", () => Menus.CreatePlayer(14, 1), () => SetBalances(gold: 3_000, soul: 60, skip: 2, tea: 30), ["2026-10-12", "2026-11-05"]),
        new("poor", () => Menus.CreatePlayer(31, 2), () => SetBalances(gold: 400, soul: 3, skip: 1, tea: 4), ["2026-12-30", "2027-01-21"]),
        new("rich", () => Menus.CreatePlayer(52, 3), () => SetBalances(gold: 5_000_000, soul: 20_000, skip: 500, tea: 300, tokens: 40, pumpkins: 900), ["2026-01-10", "2026-01-11"]),
        new("comes monthly", () => Menus.CreatePlayer(60, 4), () => SetBalances(gold: 70_000, soul: 300, skip: 10, tea: 60, tokens: 3), ["2026-02-12", "2026-03-12"], MakeProgress),
        new("patron", () => Menus.CreatePlayer(76), () => FillWallet(tokens: 9), ["2026-12-05", "2026-12-12"], MakeProgress),
        new("comes back after a year", CreateReturningPlayer, () => FillWallet(tokens: 2), ["2026-10-19", "2027-10-19"], MakeProgress),
        new("puts his clock back", () => Menus.CreatePlayer(22, 2), () => SetBalances(gold: 20_000, soul: 90, skip: 5, tea: 40), ["2026-07-10", "2026-07-08"]),
        new("has two heroes", CreateTwoHeroes, () => SetBalances(gold: 30_000, soul: 250, skip: 8, tea: 50, tokens: 1), ["2026-04-20", "2026-04-21"], MakeProgress, Slot: 1),
        new("owns all", CreateLateGame, () => SetBalances(gold: 100_000, soul: 1_000, skip: 20, tea: 60), ["2026-10-11", "2026-10-18"]),
    ];

    static void FillWallet(int tokens)
    {
        // The unnamed argument tokens is allowed after named ones only because these stand in
        // their own positions; reordering them would stop this from compiling.
        SetBalances(gold: 90_000, soul: 800, skip: 50, tea: 100, tokens, pumpkins: 300);
        ((PocketMoneyStore)Stage.Current.ServiceOrNull<IStoreFront>()!).HasUnlimitedMoney = true;
    }

    /// <summary>Makes progress in all quests, events and rewards.</summary>
    static void MakeProgress()
    {
        var needs = ProfileNeeds.Instance;
        var account = GameManager.Instance.dataAccount;
        foreach (var deed in Enum.GetValues<QuestType>()) needs.AddValueToQuest(deed, 40, 0);
        // Entries whose map type is None are left out; for the others the check gets their own map
        // and stage, so that it fits each of them.
        foreach (var goal in ObjectDataManager.Instance.generalGameData.allDataEventStage.Where(goal => goal.typeMap != TypeLevelMap.None))
            needs.CheckEventStage(goal.typeMap, goal.map, goal.stage);
        account.dataEventLadder.winLadder.Add(10);
        account.dataOnlineGift.timeInGameFromLastReceive = 100_000;
        for (int slip = 0; slip < 40; slip++) GameCounter.Instance.AddKilledMonster(slip, 30 + slip, 5);
        GameCounter.Instance.AddSpendLocalMoney(12);
        AddCharms();
    }

    /// <summary>Adds two pairs of equal charms, enough fragments for others, and chests to open.</summary>
    static void AddCharms()
    {
        var tables = ObjectDataManager.Instance.accessoriesData;
        // Two of each id give the two pairs.
        foreach (int charm in (int[])[2, 40]) Add(TypeResources.Accessory, charm, 2);
        // Adds exactly the number of fragments that the table row asks for, so the amounts follow
        // the game data when it changes.
        foreach (var pieces in tables.listFragmentAccessoryData.Take(2)) Add(TypeResources.FragmentAccessory, pieces.id, pieces.fragmentNeed);
        foreach (var pieces in tables.listFragmentRarityData.Take(2)) Add(TypeResources.FragmentRarityAccessory, pieces.id, pieces.fragmentNeed);
        foreach (var chest in tables.ChestItemData.Take(2)) Add(TypeResources.ChestItem, chest.id, 3);

        void Add(TypeResources type, int id, int count) => ResourcesUtil.Instance.AddResource(type, id, count, save: true);
    }

    /// <summary>A player who hasn't read the news of this version.</summary>
    static void CreateReturningPlayer()
    {
        Menus.CreatePlayer(45, 1);
        Stage.Current.Service<Settings>().Remove(UtilityGame.NewVersion + UtilityGame.GetVersion());
    }

    /// <summary>
    /// The second hero must be selected before the level is updated, and all slots are saved at the
    /// end. Slot 1 here must agree with the Slot of this player in the table.
    /// </summary>
    static void CreateTwoHeroes()
    {
        Menus.CreatePlayer(27, 1);
        GameManager.Instance.CreateHero(3, "Ochre");
        GameManager.Instance.SelectPlayerStartGame(1);
        GameManager.Instance.UpdateLevelPlayer(33, 200);
        GameManager.Instance.SaveDataToLocalAllSlot();
    }

    static void CreateLateGame()
    {
        GameParts.Register(Stage.Current);
        LateGame.Fill();
    }

    /// <summary>
    /// Every balance is written on each call, so an omitted one becomes 0 and doesn't keep its old
    /// value: the poor player ends with no tokens and no pumpkins. The amount of tokens goes to
    /// both CoinNormal and CoinVip.
    /// </summary>
    static void SetBalances(int gold, int soul, int skip, int tea, int tokens = 0, int pumpkins = 0)
    {
        foreach (var (coin, amount) in new[] { (TypeResourcesValue.Gold, gold),
            (TypeResourcesValue.Soul, soul), (TypeResourcesValue.Skip, skip), (TypeResourcesValue.Stamina, tea),
            (TypeResourcesValue.CoinNormal, tokens), (TypeResourcesValue.CoinVip, tokens),
            (TypeResourcesValue.EventCoin, pumpkins) }) PlayerSimulation.SetBalance(coin, amount);
    }

    [Fact]
    public void Simulated_players_match_their_summary()
    {
        var notes = new ConcurrentBag<(string Note, string Person)>();
        // Without buffering, a worker takes one player at a time, so no long life waits in a batch
        // behind another. The last row of the table is handed out first.
        Parallel.ForEach(Partitioner.Create(people.Reverse(), EnumerablePartitionerOptions.NoBuffering), person =>
        {
            using var life = new PlayerSimulation(person.Begin, person.Arrive, person.Live);
            // The same simulation plays all days of a player, so the second visit builds on the
            // first. The invariant culture keeps the dates independent of the machine's settings.
            foreach (var day in person.Days) life.Visit(DateTime.Parse(day + "T12:00:00", System.Globalization.CultureInfo.InvariantCulture), person.Slot);
            life.VisitHeroes();
            foreach (var note in life.Notes) notes.Add((note, person.Name));
        });
        // The bag has no order, so players are gathered by note here and sorted by name later.
        // Notes without a final tab stay as they are and don't tell who met them.
        RecordedSummary.Compare("lives.txt", RecordedNotes.Legend, RecordedNotes.Read(notes.GroupBy(one => one.Note, one => one.Person)
            .Select(note => note.Key.EndsWith('\t') ? note.Key + DescribePlayers([.. note]) : note.Key)).JoinRepeated("sounds "));
    }

    /// <summary>The players who have met something, or those who haven't if these are fewer; empty if all have.</summary>
    static string DescribePlayers(List<string> met)
    {
        // The count is right only if each player occurs once per note. With ten players, 10 names
        // give an empty text, 6 give "(not ...)" with the four others, and 5 are listed
        // themselves, as half isn't yet most.
        if (met.Count == people.Length) return "";
        bool isMost = met.Count > people.Length / 2;
        return $" ({(isMost ? "not " : "")}{string.Join(", ", (isMost ? people.Select(one => one.Name).Except(met) : met).Order(StringComparer.Ordinal))})";
    }
}

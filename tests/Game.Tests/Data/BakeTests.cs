/*
 * Tests the checks that run while content tables, switches, scripts and maps are baked. Most tests
 * take the real content, spoil one place and compare the reported problems with the expected file,
 * line and message; others hand small made-up texts to a single check. Bakery collects its
 * findings in Problems, while OutlierCheck writes to a list it is given. One test bakes the real
 * content unchanged and expects no problems, which the tests that spoil one place rely on.
 */
using System.Text.RegularExpressions;
using Krelo.Bake;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Tests.Data;

public class BakeTests
{
    /// <summary>
    /// Reading the content is done once, on first use, and the result is shared by all tests. So no
    /// test may change these tables: whoever needs another text works on a copy or on new Tables.
    /// </summary>
    static readonly Lazy<(Tables Tables, ContentNames Pantry)> Real = new(() => (Tables.Read(Folders.Content), ContentNames.Read(Folders.Content)));

    /// <summary>
    /// Bakes a changed copy of the real tables and returns what was found. Bake must return null
    /// here, which it does when there are mistakes, so the change has to introduce at least one.
    /// </summary>
    static List<Problem> Bake(Action<Tables> change)
    {
        var tables = Real.Value.Tables.Copy();
        change(tables);
        var bakery = new Bakery(tables, Real.Value.Pantry);
        Assert.Null(bakery.Bake());
        return bakery.Problems;
    }

    [Theory]
    // invalid cells
    [InlineData("shop/packages", ":Gold:8000", ":Golf:8000", 2, "reward_0: \"Golf\" in \"Resources:Golf:8000\" is neither a number nor a currency")]
    [InlineData("shop/packages", "KeyItem:1:10", "KeyItem:9:10", 8, "reward_1: there is no KeyItem 9")]
    [InlineData("shop/packages", "Skin:-1:7", "Skin:-1:99", 6, "reward_0: hero 0 has no costume 99")]
    [InlineData("shop/packages", "1,Pattern", "3,Pattern", 3, "id: \"3\" should be 1: the rows count from 0")]
    [InlineData("accessories/materials", "0,Straw", "0,Straw, dry", 2, "7 cells in place of 6; write | for a comma inside a value")]
    [InlineData("accessories/materials", "materials/straw", "materials/hay", 2, "sprite_name: there is no drawing \"items/materials/hay\" in content/art")]
    [InlineData("accessories/materials", "material_straw,", "material_hay,", 2,
        "localizeName: there is no text \"material_hay\" in content/languages/English.txt")]
    [InlineData("accessories/materials", "sellGold", "sellgold", 1, "the column \"sellGold\" is missing")]
    [InlineData("accessories/materials", "name,", "named,", 1, "unknown column \"named\"")]
    [InlineData("accessories/properties", ",PhysicalDamage,", ",PhysicalDamge,", 3, "statType: \"PhysicalDamge\" isn't a value of StatType; did you mean PhysicalDamage?")]
    [InlineData("accessories/properties", ",PhysicalDamage,", ",PhysiDamage,", 3, "statType: \"PhysiDamage\" isn't a value of StatType; did you mean PhysicalDamage?")]
    [InlineData("shop/advance_packs", "Hero:1:1", "Resources:Soul:1", 2, "it contains no hero")]
    [InlineData("accessories/cards", "1,Dust Sheet", "0,Dust Sheet", 3, "id: another row has the id 0 already")]
    [InlineData("modes/survival_growth", "0,0,0.86,", "0,900,0.86,", 4, "time: 9 should be greater than 900 in the row above")]
    [InlineData("modes/trick_difficulty_wheel", "\nhell,", "\nHell,", 10, "difficult: \"Hell\" should be normal, hard, extreme, nightmare or hell")]
    [InlineData("modes/survival_enemies", "\n0,2,4,", "\n0,2,0,", 3,
        "spawnFrequency: \"0\" should be a whole number, 1 or more: an interval in seconds")]
    [InlineData("accessories/crates", "14400", "1440", 5, "freeTime: \"1440\" should be a multiple of 300: a time in seconds")]
    [InlineData("modes/survival_video", "400~800", "400~8000", 2,
        "value: \"400~8000\" should be a lower and an upper limit, like 400~800, and the upper one at most 4 times the lower one")]
    // rows that contradict each other
    [InlineData("accessories/recipes", "\n5,5,", "\n5,6,", 8, "a recipe must have the id of its charm, 6, not 5")]
    [InlineData("accessories/properties", "~10:0.004", "", 3, "10 levels in place of 11")]
    [InlineData("accessories/chest_item1_rates", "Resources:Gold:", "Resources:Gold", 3,
        "reward: \"Resources:Gold5000:120\" needs 4 pieces with a colon between them, like Resources:Gold:100")]
    [InlineData("shop/limited_offers", ",2,1,", ",7,1,", 4, "the next pack, 7, doesn't exist")]
    [InlineData("shop/limited_offers", ",4,4,", ",4,0,", 13, "pack 0 can't follow pack 3: the next number must be higher, so that the offers end")]
    [InlineData("shop/starter_pack", ",96", ",48", 0, "it is offered for 48 hours, but saving 1.99 of play money takes 96")]
    [InlineData("shop/investments", ",4.99,", ",3.99,", 5, "there must be a pack of souls with the same price, 3.99")]
    [InlineData("skills/tree_hero2", "Big Bang,3~2", "Big Bang,3~4", 3, "node 4 doesn't name 1 as the one before it")]
    [InlineData("skills/skills", "BasicAttackNV3,Passive", "BasicAttackNV3,Active", 0,
        "BasicAttackNV3 must be Passive: as an active skill a basic attack would take a slot")]
    [InlineData("skills/tree_hero2", "1,BigBang,28", "1,Health,9", 0,
        "a path to the last node has 3 active skills in place of 4; the last node must be the fourth")]
    [InlineData("skills/tree_hero2", "2,Health,9", "2,Defend,8", 4, "Defend is shared by all heroes, so it must have the same node as in the tree of hero 0")]
    [InlineData("stages/bonus", "170,97,68", "170,68,97", 5, "three stars must require more time left than two, and less than the time limit")]
    [InlineData("stages/spawn_map1_stage01", "False", "Maybe", 3, "special: \"Maybe\" should be True or False")]
    [InlineData("enemies/difficulties", "1.628,2,", "1.7,2,", 6,
        "gold and bonusGold must be equal, and so must exp and bonusExp: the result shows one and pays the other")]
    [InlineData("modes/trick_potions", "0.15,0.15", "0.15,0.25", 0, "the five rates should add up to 1")]
    [InlineData("pvp/hero1_accessories", "60~100", "70~100", 0, "the charms of opponents of level 60 are missing")]
    [InlineData("events/christmas_bank", ",-1,", ",99,", 0, "the last row must have no upper bound: -1 in the column to")]
    [InlineData("quests/unlocks", "\n6,", "\n3,", 0, "the row with id 6 is missing")]
    // numbers that follow from others
    [InlineData("events/christmas_wheel", "30,Res", "3,Res", 0, "the rates 3 + 20 + 15 + 12 + 10 + 8 + 4 + 1 should add up to 100, not 73")]
    [InlineData("shop/starter_pack", "1.99,80", "1.99,8", 0, "price 1.99 in place of 9.99 saves 80 percent, not 8")]
    [InlineData("shop/currencies", "1000,100,10", "1000,100,1", 0, "Soul Pack 3: a bonus of 100 for 1000 is 10 percent, not 1")]
    [InlineData("accessories/crates", "Gold:5400", "Gold:540", 6, "priceMulti is 540; ten chests should cost a little less than ten times 600")]
    [InlineData("accessories/black_market_resets", "Soul:18~", "Soul:180~", 5, "after a price of 180 the next one is 36")]
    [InlineData("modes/survival_prize", "6000~20", "600~20", 0, "maxPrize is 600 gold, but the steps until then lead to 4790; it should be a little higher")]
    [InlineData("events/stages", "1,Normal,1,14", "1,Normal,0,14", 4, "another row has the same difficulty, map and stage")]
    [InlineData("modes/survival_rules", ",90,", ",9,", 0,
        "enemyOverNumber is 9, but 44 enemies come in the first minute, so the match would be lost at once")]
    [InlineData("modes/survival_rules", ",0.03,", ",0.3,", 0, "rateSpecialMonster is 0.3, but it should be rare: below 0.1")]
    [InlineData("events/lucky_wheel", "Resources:1:30,Resources:1:30", "Resources:1:30,Resources:1:3", 11, "both sets of prizes should be worth about as much, not 30 and 3")]
    [InlineData("events/christmas_bank", "1,5,20", "1,15,20", 3, "0 to 5 should be followed by a row that begins at its upper end, not at 15")]
    [InlineData("pvp/weekly_prizes", "11~50", "11~500", 6, "the ranks 11 to 500 should be followed by 501, not by 51")]
    [InlineData("gifts/social", "50,10", "5,10", 0, "invite_max_resource is 5, but 10 invitations bring 5 each")]
    [InlineData("pvp/bets", "1000,2", "1000,20", 0, "goldDefault and soulDefault, the proposed bets, must be a tenth of the maximum or less")]
    [InlineData("pvp/bets", "50000,", "500000,", 0,
        "stepGold is 1000: the proposed bet, 1000, should be a multiple of it, and the largest one, 500000, 20 to 100 times as much")]
    [InlineData("heroes/buyable", "6.99,", "0.699,", 3, "beforeSalePrice is 0.699; it should be above priceUsd, 4.99, and at most twice as high")]
    [InlineData("enemies/bosses", "15", "1", 3, "enemy 1 doesn't live in map 1")]
    [InlineData("shop/exchange_rates", "USD,1", "USD,10", 2, "prices are in dollars, so the rate of the US must be 1")]
    [InlineData("shop/main_videos", "250~30", "250~3", 3, "rewardRange_0: \"Resources:0:150~20:250~3\" should be kind:id:least~growth:most~growth, and the second growth at least as large as the first")]
    [InlineData("skills/tuning_ArrowRain", "\n5,", "\n50,", 2,
        "numberBullet: 50 is far from the 10 in skills/tuning_ComboShoot, and from all other tables of this kind" + OutlierCheck.Hint)]
    [InlineData("stages/potions", "1,8,", "1,80,", 0, "the potion Speed lasts 80 seconds, more than three times as long as another one")]
    [InlineData("events/level_challenge_2", "Skin:2:6", "Skin:1:6", 9, "the costume Skin:1:6 isn't for hero 2")]
    [InlineData("enemies/names_and_scores", "Guard,30", "Guard,300", 8, "Spare Guard: for its experience the score should be about 33, not 300")]
    public void Mistakes_in_tables_are_reported_with_file_and_line(string table, string right, string wrong, int line, string message)
    {
        var text = Real.Value.Tables.Find(table)!.Text;
        // Only the first occurrence is replaced, and upper and lower case count. So the text must
        // be long enough to hit the intended row; a leading line break, as in "\n5,5,", ties it to
        // the first cells of a row.
        int at = text.IndexOf(right, StringComparison.Ordinal);
        // When the real tables are edited, the text to spoil may disappear. This says so, instead
        // of leaving a puzzling message about a missing problem.
        Assert.True(at >= 0, $"{table} has no \"{right}\" to spoil");
        // Puts the spoiled text under the same name. For the starter pack "1.99,80" becomes
        // "1.99,8", and since 1 - 1.99 / 9.99 is about 0.80, the check reports that 80 percent are
        // saved and not 8.
        var problems = Bake(tables => tables.Put(table, text[..at] + wrong + text[(at + right.Length)..]));
        // Other problems are allowed beside the expected one, because a wrong cell can break
        // several rules or upset tables that refer to it. The expected one must match in file,
        // line and the whole message.
        Assert.Contains(new Problem(table + ".csv", line, message), problems);
    }

    /// <summary>
    /// These values are valid on their own and stand out only beside others: 290 between 25 and 37,
    /// where 29 was, or a price in souls where all other rows use event coins. Some are compared
    /// with the rows around them, some with the whole column, with another cell of the row or with
    /// tables of the same kind.
    /// </summary>
    [Theory]
    [InlineData("events/level_challenge_1", "Soul:29", "Soul:290", 8, "reward_0: 290 is out of line with the rows around it: 21, 25, 290, 37, 41")]
    [InlineData("quests/achievements", "True,200,25", "True,20,25", 10, "total_steps: 20 is out of line with the rows around it: 15, 60, 20, 600, 1350")]
    [InlineData("events/viral", "2,1,19:0:0", "2,1,9:0:0", 8, "timeStart: 9:0:0 should probably be 19:0:0, as in all other rows with the idOnDay 1")]
    [InlineData("events/level_challenge_2", "35,Res", "55,Res", 4, "levelRequired: 55 is out of line with the rows around it: 10, 20, 55, 50, 75")]
    [InlineData("events/level_challenge_3", "500,Resources:Soul", "500,Resources:Skip", 12,
        "reward_0: Resources:Skip:45 should probably be Resources:Soul:45, as in all other tables like events/level_challenge_0")]
    [InlineData("heroes/skins", "skin_2_3,skin_2_3,skin_2_3", "skin_2_3,skin_2_4,skin_2_3", 33,
        "androidIdStore: skin_2_3 should contain the iosIdStore, skin_2_4, as in all other rows")]
    [InlineData("heroes/equipment_looks", "hero1_weapon_2,weapon_2", "hero1_weapon_2,weapon_3", 15, "icon: equipment/hero1_weapon_2 should contain the attachment, weapon_3, as in all other rows")]
    [InlineData("accessories/materials", "goat-hair,5", "goat-hair,50", 4, "sellGold: no other row has 50, but all other values occur several times, such as 5")]
    [InlineData("shop/starter_pack", "starter_pack,starter_pack", "starter_pack,starterpack", 2,
        "iosIdStore: starterpack should be equal to the androidIdStore, starter_pack, as in all other rows")]
    [InlineData("events/pumpkin_shop", "EventCoin:300", "Soul:300", 6, "price: Resources:Soul:300 doesn't begin with Resources:EventCoin:, as all other rows do")]
    [InlineData("events/lucky_wheel", "Cards:0:1,", "Cards:0:10,", 8, "group_1: it gives 10 of Cards; no other reward gives more than 1")]
    public void Cells_that_differ_from_all_others_are_reported(string table, string right, string wrong, int line, string message)
    {
        var all = Real.Value.Tables;
        // Holds only the table and its relatives, so the shared tables stay as they are.
        var family = new Tables();
        // Tables are related if their names are equal without the digits at the end:
        // events/level_challenge_1 and events/level_challenge_3 both become
        // "events/level_challenge_". The relatives are needed because a cell may be judged by
        // them, as in the case that names events/level_challenge_0. In the named table the first
        // match is replaced, and Regex.Escape makes characters such as the dot stand for
        // themselves.
        foreach (var sister in all.All.Where(sister => sister.Name.TrimEnd("0123456789".ToCharArray()) == table.TrimEnd("0123456789".ToCharArray())))
            family.Put(sister.Name, sister.Name == table ? new Regex(Regex.Escape(right)).Replace(sister.Text, wrong, 1) : sister.Text);
        var problems = new List<Problem>();
        // Check adds its findings to the list passed to the constructor.
        new OutlierCheck(family, problems).Check();
        // Exactly one problem is allowed here: the spoiled cell must be found, and nothing else in
        // the family may be taken for an outlier. Each of these messages ends with the common
        // hint.
        Assert.Equal(new(table + ".csv", line, message + OutlierCheck.Hint), Assert.Single(problems));
    }

    /// <summary>
    /// A value like true~20260105000000~14/28 gives the first start, here Monday, 5 January 2026,
    /// and a run of 14 days in every 28. With 14/280 the pause would be 266 days, far above the 28
    /// allowed; 4/28 runs for less than a week; and 20260195 is no date. A value like server:films
    /// opens a page instead.
    /// </summary>
    [Theory]
    [InlineData("true~20260105000000~4/28", "3: event_a_on: it runs for 4 of 28 days; it should run for a week or more, pause for 28 days or less, and begin again after whole weeks")]
    [InlineData("true~20260105000000~14/280", "3: event_a_on: it runs for 14 of 280 days; it should run for a week or more, pause for 28 days or less, and begin again after whole weeks")]
    [InlineData("true~20260106000000~14/28", "3: event_a_on: it begins on Tuesday, 6 January 2026, 0:00; events begin on Monday or Thursday at 0:00")]
    [InlineData("true~20270104000000~14/28", "3: event_a_on: its first run, on 4 January 2027, is long after the first of all events, on 5 January 2026")]
    [InlineData("true~20260195000000~14/28", "3: event_a_on: true~20260195000000~14/28 should be like true~20260105000000~7/28")]
    [InlineData("server:films", "4: page_films: it opens the same page as event_a_on, server:films")]
    [InlineData("server:pictures", "3: event_a_on: there is no page pictures in content/pages")]
    [InlineData("server:us", "0: no button opens the page films any more")]
    public void Mistakes_in_switches_are_reported(string value, string message)
    {
        // Empty tables are enough, because the check gets the switches and the pages as arguments.
        var bakery = new Bakery(new(), Real.Value.Pantry);
        bakery.CheckSwitches($$"""
            {
              "event_b_on": "true~20260105000000~7/28",
              "event_a_on": "{{value}}",
              "page_us": "server:us"{{(value == "server:us" ? "" : """, "page_films": "server:films" """)}}
            }
            """, ["us", "films"]);
        // The whole list is compared, so the correct event_b_on must cause no message. Nor is it
        // reported that event_a_on and page_us both open the page us in the last case.
        Assert.Equal([message], bakery.Problems.Select(problem => $"{problem.Line}: {problem.Message}"));
    }

    /// <summary>
    /// A number is compared with those that follow the same word elsewhere. Being outside their
    /// range isn't enough: 100 is accepted although the others lie between 40 and 55, while 450 and
    /// 4.5 are reported. A case without messages expects no problem.
    /// </summary>
    [Theory]
    [InlineData("lob 45", "lob 450", "lob 450: in all other places it is between 40 and 55")]
    [InlineData("lob 45", "lob 4.5", "lob 4.5: in all other places it is between 40 and 55")]
    [InlineData("attack 0..2", "attack 0..20", "attack 20: in all other places it is between 2 and 3")]
    [InlineData("lob 45", "lob 100")]
    public void Unusual_numbers_of_creatures_are_reported(string right, string wrong, params string[] problems)
    {
        // The usual values: lob has 40, 50, 55 and 42, so its range is 40 to 55, and the second
        // number of attack is 2 or 3. The 99 stands in a comment and must not widen a range, or
        // the expected messages would name other limits.
        const string kinds = "grunt:\n    attack 0..2\n    lob 40\n    lob 50\n    attack 0..3\n    attack 0..2 # 99\n    lob 55\n    lob 42\n    attack 0..3\n";
        var bakery = new Bakery(Real.Value.Tables, Real.Value.Pantry);
        bakery.CheckRanges(3, [("kinds.txt", kinds), ("map1.txt", "0 Goat:\n    attack 0..2\n    lob 45\n".Replace(right, wrong))]);
        Assert.Equal(problems, bakery.Problems.Select(problem => problem.Message));
        // The first letter of the replaced text tells the line: attack is on 2, lob on 3.
        Assert.All(bakery.Problems, problem => Assert.Equal(("map1.txt", right[0] == 'a' ? 2 : 3), (problem.File, problem.Line)));
    }

    /// <summary>
    /// In the usual scripts strike follows if IsReady is true and wait if it is false. Swapping
    /// them gives two messages, one for each action. An action that occurs nowhere else, such as
    /// leave, can't be judged, and another condition, such as IsNear, isn't compared with IsReady.
    /// Using the same skill in two lines of a script is a mistake of its own.
    /// </summary>
    [Theory]
    [InlineData("if IsReady then strike else wait")]
    [InlineData("if IsReady then wait else strike", "\"strike\" follows if IsReady is false; in all other places, if it is true. Are the branches swapped?",
        "\"wait\" follows if IsReady is true; in all other places, if it is false. Are the branches swapped?")]
    [InlineData("if IsReady then leave else wait")]
    [InlineData("if CanUseSkillId skillId 7 then use else more\n    if CanUseSkillId skillId 7 then use", "the skill 7 is used in line 2 already")]
    [InlineData("if IsNear then wait else strike")]
    public void Swapped_branches_of_AI_scripts_are_reported(string line, params string[] problems)
    {
        var bakery = new Bakery(Real.Value.Tables, Real.Value.Pantry);
        const string usual = "start\n    if IsReady then strike else wait\n";
        // Two scripts with the same branches set the habit against which the third is judged. The
        // comment at the end of the line must not become part of the last action.
        bakery.CheckBranches([("a.txt", usual), ("b.txt", usual), ("c.txt", $"start\n    {line}    # a comment")]);
        Assert.Equal(problems, bakery.Problems.Select(problem => problem.Message));
        Assert.All(bakery.Problems, problem => Assert.Equal(("c.txt", line.Split('\n').Length + 1), (problem.File, problem.Line)));
    }

    [Fact]
    public void Map_that_differs_from_all_others_is_reported()
    {
        // Adds the same 15 complete stages to each map, with cart positions in rising order, so
        // that only the given heading can cause a problem.
        MapText Map(string land, string text) => MapText.Read(land, text + string.Concat(Enumerable.Range(1, 15).Select(stage => $"stage {stage}\n    cart 5 9\n")));
        var bakery = new Bakery(Real.Value.Tables, Real.Value.Pantry);
        // Maps a and b are correct. Map c has 1 section where the others have 10, and map d has 10
        // sections but lists its cart positions as 9 5 in each stage.
        bakery.CheckMaps([Map("a", "map 0\nsections 10\n"), Map("b", "map 1\nsections 10\n"), Map("c", "map 2\nsections 1\n"),
            MapText.Read("d", "map 3\nsections 10\n" + string.Concat(Enumerable.Range(1, 15).Select(stage => $"stage {stage}\n    cart 9 5\n")))]);
        // One message for c and then 15 for d, one for each stage: the problems come in the order
        // of the maps and stages.
        Assert.Equal(["content/stages/c.txt: error: the sections are 1; in all other maps 10",
            .. Enumerable.Range(1, 15).Select(stage => $"content/stages/d.txt: error: stage {stage}: cart at 5 is listed after 9; positions should rise")],
            bakery.Problems.Select(problem => $"{problem}"));
    }

    /// <summary>
    /// Each case removes the last row of a table that needs all its rows. In text form a problem
    /// shows its line in brackets, as in elo.csv(1), and shows none if it belongs to the whole
    /// table. The message can name other tables than the shortened one: without its last map,
    /// stages/maps no longer fits the tables stages/spawn_map#.
    /// </summary>
    [Theory]
    [InlineData("pvp/elo", "content/tables/pvp/elo.csv(1): error: there is no row")]
    [InlineData("stages/maps", "content/tables/stages/spawn_map#.csv: error: it needs a row that is not in another table")]
    [InlineData("enemies/per_map", "content/tables/enemies/per_map.csv: error: every enemy must live in one map")]
    [InlineData("shop/premium_tiers", "content/tables/shop/premium_tiers.csv: error: 6 tiers in place of 7")]
    public void Missing_row_is_reported(string table, string message) =>
        Assert.Contains(Bake(tables =>
        {
            // The line break at the end has to go first; otherwise the last break in the text
            // would be that one, and no row would be removed.
            var text = tables.Find(table)!.Text.TrimEnd();
            // Cuts before the last row. The third argument is the path that messages show in place
            // of the short name.
            tables.Put(table, text[..text.LastIndexOf('\n')], $"content/tables/{table}.csv");
        }), problem => $"{problem}" == message);

    /// <summary>A table that nothing reads also counts as a mistake.</summary>
    [Fact]
    public void Content_tables_have_no_mistakes()
    {
        var bakery = new Bakery(Real.Value.Tables.Copy(), Real.Value.Pantry);
        // Bake returns a result only if there are no mistakes, the opposite of what the helper
        // Bake expects of spoiled tables.
        Assert.NotNull(bakery.Bake());
        Assert.Empty(bakery.Problems);
    }

    /// <summary>
    /// The first case replaces a text by itself and shows that the correct map passes. A wrong
    /// number usually causes two messages: stage 12 in place of 13 is a repetition and also leaves
    /// 13 missing. The line break in "stage 1\n" keeps the stages 10 to 15 from being changed too.
    /// </summary>
    [Theory]
    [InlineData("stage 13", "stage 13")]
    [InlineData("stage 13", "stage 12", "15: \"stage 12\" is invalid or repeated; almost-village.txt explains the format", "0: stage 13 is missing")]
    [InlineData("stage 15", "stage 16", "0: stage 15 is missing", "0: there is no stage 16")]
    [InlineData("stage 1\n", "", "0: stage 1 is missing")]
    public void Map_describes_each_stage_exactly_once(string right, string wrong, params string[] problems)
    {
        var text = "map 0\nsections 10\n" + string.Concat(Enumerable.Range(1, 15).Select(stage => $"stage {stage}\n"));
        var bakery = new Bakery(Real.Value.Tables, Real.Value.Pantry);
        // The name given to Read becomes the file name in the problems,
        // content/stages/paperwhite.txt.
        bakery.CheckMaps([MapText.Read("paperwhite", text.Replace(right, wrong))]);
        Assert.Equal(problems, bakery.Problems.Select(problem => $"{problem.Line}: {problem.Message}"));
        Assert.All(bakery.Problems, problem => Assert.Equal("content/stages/paperwhite.txt", problem.File));
    }

    /// <summary>
    /// A broken table must not stop the check of the others: three tables are spoiled at once, and
    /// each has to appear in the one list of problems.
    /// </summary>
    [Fact]
    public void All_mistakes_are_reported_together()
    {
        var problems = Bake(tables =>
        {
            tables.Put("shop/packages", "id,name\nx,Rainy Day");
            // This name is new, so Put adds a table here and doesn't replace one.
            tables.Put("shop/hats", "id\n1");
            tables.Put("accessories/slot_prices", "numberSlot,priceSlot\nfive,Resources:Soul:15\n10,\n");
        });
        Assert.Contains(new("shop/hats.csv", 0, "no code reads a table of this name"), problems);
        Assert.Contains(new("accessories/slot_prices.csv", 2, "numberSlot: \"five\" should be a whole number, 0 or more"), problems);
        Assert.Contains(new("accessories/slot_prices.csv", 3, "priceSlot: the cell is empty"), problems);
        // This table lacks most of its columns and has an invalid id, so it is only checked that
        // it is mentioned, not with which message.
        Assert.Contains(problems, problem => problem.File == "shop/packages.csv");
    }
}

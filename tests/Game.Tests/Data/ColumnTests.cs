/*
 * Traces numbers from table cells to object fields by replacing them with unique markers. The test
 * overwrites cells in the first data row of the tables that Columns describes, notes each marker
 * in written, and bakes the changed tables. Walk then searches the baked objects by reflection and
 * collects in found the names of the fields that hold a marker. Finally the two dictionaries are
 * compared, with RenamedColumns supplying other accepted names and ComputedColumns the exceptions.
 * The order matters: all markers must be in place before the bake, and the walk must end before
 * the comparison.
 */
using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Krelo.Bake;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Data;

/// <summary>Checks that the number in each table column arrives in the field of the same name.</summary>
public partial class ColumnTests
{
    /// <summary>Columns whose fields have other names, as column:field.</summary>
    const string RenamedColumns = """
        id:idItem singleRate:rate multiRate:rate combineRate:rate fragmentSellPrice:priceSell sellGold:priceSell valueBasic:value numberSlot:slot coinMin:X coinMax:Y
        atkPercent:atk defPercent:def atkspdPercent:atkSpeed movspdPercent:moveSpeed score:listEnemiesScore MaxBuyTimes:maxBuyTime
        rateDropSoulSurvival:rateDropPotion priceUsd:dola priceTry:tryPrice priceSoul:gem soul:gem stamina:staminaCost freeTurn:freeTicket
        priceSoulPerRound:soulRatioTicket reQuireLevel:levelCondition rateDropPotion:rate rateAttack:data originalValue:value bonusValue:bonus
        percentBonus:percent turnRaidBuy:turnRaid turnPrice:priceTurn total_day_p1:package1TotalDay total_day_p2:package2TotalDay
        first_day_value_p1:package1FirstDayValue first_day_value_p2:package2FirstDayValue next_day_value_p1:package1NextDayValue
        next_day_value_p2:package2NextDayValue findNext3rd:listSoulNextFind winStreakSecondPrize:listSoulStreak
        levelUpgrade:nextlv dame:Attack damePercent:AttackPer defPercent:DefPer hp:Heath hpPercent:HeathPer cooldown:timeCoolDown enum:enumPassive
        enumPercent:enumPassivePer activeRate:rateChange tier:listSkillTiers slow:ratioSpeed slowDuration:durationSlow timeStep:timeCoolDownGiveDamage
        bonusSpeed:bonusMoveSpeed timeBonus:timeBonusSpeed timeOfLevel:timeInMap time3Stars:time3Star time2Stars:time2Star goldBonus:rwGold expBonus:rwExp
        staminaCost:stamina goldRewardMin:firstValue soulRewardMin:firstValue staminaRewardMin:firstValue goldRewardMax:secondValue soulRewardMax:secondValue
        staminaRewardMax:secondValue goldRewardRate:rate soulRewardRate:rate staminaRewardRate:rate
        reward:allItem reward:rewards reward:rewardItems reward:dataItem reward:data reward:rewardData reward:listPrizeResources item:reward prize:listItems
        like_reward:reward invite_reward:reward join_group_reward:reward share_reward:reward price:priceSell price:prices price_1:goldPrices
        price_2:soulPrices priceSlot:price dailyItem:items dailyPackage:listItem dailyPackagePrice:pricePackage
        """;

    /// <summary>Patterns of columns that can't be traced: sums, indexes, values that depend on other cells, and an unused one.</summary>
    const string ComputedColumns = """
        monster_drops lucky_wheel raids/stages equipment_looks crate\d_rates.*NumberMaterial trick_potions.rate(Armor|HP|Speed|Poison) PumkinPrice stepFindNext
        skills/skills.(objectId|time|speed) stages/drops stages/bonus.screenCapturePrize
        """;

    /// <summary>
    /// Maps a marker to the cell it was put in. Keys are double because Walk converts all numeric
    /// types to double before the lookup.
    /// </summary>
    readonly Dictionary<double, (string Table, string Column)> written = [];
    /// <summary>
    /// Maps a marker to the field names, in Plain form, where it arrived. A marker that arrived
    /// nowhere has no entry.
    /// </summary>
    readonly Dictionary<double, HashSet<string>> found = [];

    [Fact]
    public void Numbers_of_tables_arrive_in_the_fields_of_their_columns()
    {
        var tables = Tables.Read(Folders.Content);
        // Numbers already in the tables can't serve as markers, or an ordinary value would look
        // like a traced one. Four digits or more are enough to collect, since markers start above
        // 1000.
        var usual = tables.All.SelectMany(table => Numbers().Matches(table.Text)).Select(number => number.Value).ToHashSet();
        int next = 1000;
        // ToList takes a copy, because Put changes the tables during the loop.
        foreach (var table in tables.All.ToList())
        {
            if (Columns.Of(table.Name) is not (true, var kinds)) continue;
            var lines = table.Text.Split('\n');
            // The header is the first line that isn't a '#' comment, and first is the row after
            // it. With two comment lines, the header is lines[2] and first is 3.
            int first = Array.FindIndex(lines, line => !line.StartsWith('#')) + 1;
            var header = lines[first - 1].Split(',');
            var cells = lines[first].Split(',');
            for (int i = 0; i < cells.Length; i++)
            {
                // Numbered columns can share one description: "reward_3" is also looked up as
                // "reward_*". A column without a description gets "" and is skipped below.
                string kind = Array.Find(kinds, kind => kind.Name == header[i] || kind.Name == Numbered().Replace(header[i], "_*")).Kind?.TrimEnd('+') ?? "";
                // An empty item cell has no amount to replace, so it is left alone.
                bool isThing = kind.StartsWith("item") && cells[i] != "";
                if (!isThing && kind is not ("count" or "number" or "share" or "whole" or "seconds"))
                    continue;
                // Advances at least once per cell, so no two cells share a marker.
                do next++; while (usual.Contains($"{next}"));
                written[next] = (table.Name, header[i]);
                // Only the first item's amount changes: "Resources:Gold:100" becomes
                // "Resources:Gold:1001". The braces in ${1} are needed, since the digits of the
                // marker follow and would otherwise be read as part of the group number.
                cells[i] = isThing ? Amount().Replace(cells[i], $"${{1}}{next}") : $"{next}";
            }
            lines[first] = string.Join(',', cells);
            tables.Put(table.Name, string.Join('\n', lines));
        }
        Walk(new Bakery(tables, ContentNames.Read(Folders.Content)).BakeUnchecked(), "", []);
        // A lookup, not a dictionary, because a column such as reward may arrive under several
        // field names. A missing key gives an empty sequence.
        var called = RenamedColumns.Split([' ', '\n'], StringSplitOptions.RemoveEmptyEntries)
            .ToLookup(pair => Plain(pair.Split(':')[0]), pair => Plain(pair.Split(':')[1]));
        // The list is split at spaces, so a pattern can't contain one; '.' matches the space
        // between table and column instead. A table name alone exempts its whole table.
        var reckoned = ComputedColumns.Split([' ', '\n'], StringSplitOptions.RemoveEmptyEntries);
        // A cell is lost if no pattern exempts it and none of its accepted names is among the
        // fields found. The name is tried as it stands and without its number, so "reward_0" also
        // accepts the fields listed for reward.
        var lost = written.Where(cell => !reckoned.Any(known => Regex.IsMatch($"{cell.Value.Table} {cell.Value.Column}", known))
                && !new[] { cell.Value.Column, Numbered().Replace(cell.Value.Column, "") }.Any(name => called[Plain(name)].Append(Plain(name))
                    .Intersect(found.GetValueOrDefault(cell.Key) ?? []).Any()))
            .Select(cell => $"{cell.Value.Table} {cell.Value.Column}: {string.Join(' ', found.GetValueOrDefault(cell.Key) ?? ["nowhere"])}").ToList();
        Assert.True(lost.Count == 0, string.Join('\n', lost));
    }

    /// <summary>
    /// Makes names comparable across styles: "first_day_value_p1" and "FirstDayValueP1" both become
    /// "firstdayvaluep1".
    /// </summary>
    static string Plain(string name) => name.Replace("_", "").ToLowerInvariant();

    [GeneratedRegex(@"\d{4,}")]
    private static partial Regex Numbers();
    [GeneratedRegex(@"_\d+$")]
    private static partial Regex Numbered();
    /// <summary>Matches the amount of the first item in a cell, such as "Resources:Gold:100".</summary>
    [GeneratedRegex(@"^(\w+:-?\w+:)\d+")]
    private static partial Regex Amount();

    /// <summary>
    /// Visits thing and all it contains; name is the field it was reached through. The set above
    /// holds the reference objects on the current path, which stops cycles.
    /// </summary>
    void Walk(object? thing, string name, HashSet<object> above)
    {
        switch (thing)
        {
            case null or string or Delegate or Type or Enum: return;
            case int or float or double or long or short or byte or sbyte or uint or ushort:
                double number = Convert.ToDouble(thing);
                if (written.ContainsKey(number)) (found.TryGetValue(number, out var names) ? names : found[number] = []).Add(Plain(name));
                return;
            // Elements take the name of the field that holds the list.
            case IEnumerable list:
                foreach (var one in list) Walk(one, name, above);
                return;
        }
        var type = thing.GetType();
        // Stops at the remaining primitives, such as bool, and at an object that is already being
        // visited further up.
        if (type.IsPrimitive || !type.IsValueType && !above.Add(thing)) return;
        // Goes up through the base types, because GetFields doesn't return the private fields of a
        // base class. A property's backing field, such as "<Attack>k__BackingField", is reduced to
        // "Attack".
        for (var one = type; one != null && one != typeof(object); one = one.BaseType)
            foreach (var field in one.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                // an item is identified by the field that contains it
                Walk(field.GetValue(thing), thing is Item || type == typeof(ItemGroup) ? name
                    : field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name, above);
        // Leaving the path allows a shared object to be visited again under another field name.
        if (!type.IsValueType) above.Remove(thing);
    }
}

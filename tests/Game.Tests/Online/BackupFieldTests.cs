/*
 * Checks by reflection that a backup keeps each public field. Fill builds a profile, an account
 * and a hero with counted values, the test hands them to Hub, and AllDataSaving packs and unpacks
 * them. Differences then walks each pair of records side by side and names the fields that
 * changed, except those in leftOut. Because both helpers take their fields from FieldsOf, a field
 * added to a record is tested without a change here.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Krelo.Core;
using Krelo.Online;
using Krelo.Profile;

namespace Krelo.Tests.Online;

/// <summary>Backups contain every field of every record, including fields added later.</summary>
public class BackupFieldTests : ServerTest
{
    /// <summary>Fields that backups omit on purpose.</summary>
    static readonly HashSet<string> leftOut =
    [
        // stored elsewhere when the backup is created
        "DataCreatePlayer.inventory", "DataCreatePlayer.listPlayerCreated._idAccessory", "DataPlayer.listDataMap",
        // temporary, or computed from purchases
        "DataCreatePlayer.limitedRatioExp", "DataCreatePlayer.limitedRatioGold", "DataCreatePlayer.lastPremiumUser", "DataCreatePlayer.premiumuserLastTraking",
        "DataCreatePlayer.ratioBetLimit", "DataCreatePlayer.ratioBetLose", "DataCreatePlayer._multiRewardVideo", "DataCreatePlayer.slotVipUnlock",
        // last viewed items, and small records that start again
        "DataCreatePlayer._idSpinNormal", "DataCreatePlayer._idSpinVip", "DataCreatePlayer.lastWeekLogin", "DataPlayer.stageIdLose",
        "DataPlayer.isPlayedPVP", "DataPlayer.isPlayedLadder", "DataPlayer.isClickedGrowUpTab",
        "DataAccount.achievementData.allTimeCounterData.bestPVPRank", "DataAccount.achievementData.allTimeCounterData.winBetTimes",
        "DataAccount.achievementData.allTimeCounterData.passSurvivalBattleCount", "DataAccount.achievementData.allTimeCounterData.winSurvivalBattleCount",
    ];

    /// <summary>
    /// Raised before each use, so the first object gets 3. Records and lists use up a number too,
    /// not just their values.
    /// </summary>
    int next = 2;

    /// <summary>Creates an object with a different value in each field, so that mixed-up fields are found.</summary>
    object Fill(Type type)
    {
        next++;
        if (type == typeof(string)) return $"text {next}";
        // A lost bool would come back false, so only true can reveal it.
        if (type == typeof(bool)) return true;
        if (type == typeof(int)) return next;
        if (type == typeof(long)) return (long)next;
        // The half shows whether a float was cut to a whole number on the way.
        if (type == typeof(float)) return next + 0.5f;
        if (type == typeof(Vector2)) return new Vector2(next, next + 1);
        // The remainders keep each part valid in any month: 30 gives 3 July 2027, 06:30:30.
        if (type == typeof(TimeInGame)) return new TimeInGame(2027, next % 12 + 1, next % 28 + 1, next % 24, next % 60, next % 59);
        // The day stays between 10 and 27, so it has two digits and precedes the end: 30 gives
        // 20270122000000.
        if (type == typeof(TimeEvent)) return new TimeEvent { timeStart = $"202701{next % 18 + 10}000000", timeEnd = "20270301000000" };
        if (type.IsEnum) return Enum.GetValues(type).GetValue(next % Enum.GetValues(type).Length)!;
        var record = Activator.CreateInstance(type)!;
        // Two elements reveal a lost or swapped one. For other records, nullable types are
        // unwrapped first, since CreateInstance returns null for them. A record type that
        // contained itself would recurse without end.
        if (record is IList list) for (int i = 0; i < 2; i++) list.Add(Fill(type.GetGenericArguments()[0]));
        else
            foreach (var field in FieldsOf(type)) field.SetValue(record, Fill(Nullable.GetUnderlyingType(field.FieldType) ?? field.FieldType));
        return record;
    }

    static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(field =>
            !field.IsInitOnly && !field.IsDefined(typeof(NonSerializedAttribute), false));

    /// <summary>
    /// Elements of a list share the path of the list, so one entry in leftOut covers the field in
    /// all of them. An empty path is replaced by the type name, as in "DataPlayer.stageIdLose".
    /// </summary>
    static IEnumerable<string> Differences(string path, object? saved, object? found)
    {
        // This also skips everything below the path.
        if (leftOut.Contains(path)) yield break;
        // Nulls must be caught first, because GetType below would throw on them.
        if (saved is null || found is null || saved is string || saved.GetType().IsPrimitive || saved.GetType().IsEnum || saved is Vector2)
        {
            if (!Equals(saved, found)) yield return $"{path}: {saved ?? "null"} became {found ?? "null"}";
        }
        else if (saved is IList list)
        {
            if (list.Count != ((IList)found).Count) yield return $"{path}: {list.Count} became {((IList)found).Count}";
            else
                for (int i = 0; i < list.Count; i++)
                    foreach (var difference in Differences(path, list[i], ((IList)found)[i]))
                        yield return difference;
        }
        else
            foreach (var field in FieldsOf(saved.GetType()))
                foreach (var difference in Differences($"{(path == "" ? saved.GetType().Name : path)}.{field.Name}", field.GetValue(saved),
                    field.GetValue(found)))
                    yield return difference;
    }

    [Fact]
    public void Every_field_of_every_record_comes_back()
    {
        SignIn();
        var profile = (DataCreatePlayer)Fill(typeof(DataCreatePlayer));
        var account = (DataAccount)Fill(typeof(DataAccount));
        var hero = (DataPlayer)Fill(typeof(DataPlayer));
        // All slots share one hero, so comparing the first unpacked hero is enough.
        foreach (var slot in profile.listPlayerCreated) slot.dataPlayer = hero;
        Hub.dataPlayerCreated = profile;
        Hub.dataAccount = account;
        var copy = new AllDataSaving();
        // InitData takes its data from Hub, so the records must be there before.
        copy.InitData();
        var found = AllDataSaving.Unpack(copy.Pack())!;
        var lost = Differences("", profile,
            found.Profile).Concat(Differences("", account, found.Account)).Concat(Differences("", hero, found.Heroes[0].Record)).Distinct().ToArray();
        Assert.True(lost.Length == 0, string.Join('\n', lost));
    }
}

/*
 * Describes investments with two packages and tracks how far a player has claimed one.
 * InvestmentData holds the table row: package id 0 reads the package1 fields and id 1 the package2
 * fields. Days count from 0, so a package with a total of 7 pays on days 0 to 7.
 * InvestmentPlayerPrefData keeps only ids and claim progress, and finds its row through
 * ObjectDataManager whenever the terms are needed. A claim is gated by IsCanClaim and IsComplete,
 * which Claim itself doesn't check, so callers consult both first.
 */
namespace Krelo.Data;

/// <summary>An investment: bought once, it pays a reward each day for a week (package 0) or longer (package 1).</summary>
public class InvestmentData
{
    public string name = "";
    public int id;
    public float price;
    /// <summary>
    /// The total is the number of the last day, counted from day 0, which pays the first-day value;
    /// all later days pay the next-day value.
    /// </summary>
    public int package1TotalDay, package1FirstDayValue, package1NextDayValue;
    public int package2TotalDay, package2FirstDayValue, package2NextDayValue;
    public string package1androidStore = "", package1iosStore = "", package2androidStore = "", package2iosStore = "";

    const int Week = 7;

    public InvestmentData() { }

    /// <summary>
    /// Leaves the store ids empty; the constructor for table rows chains to this one and then fills
    /// them in.
    /// </summary>
    public InvestmentData(int id, string name, float price, int totalDay1, int firstDay1, int nextDay1, int totalDay2, int firstDay2, int nextDay2)
    {
        this.id = id;
        this.name = name;
        this.price = price;
        package1TotalDay = totalDay1;
        package1FirstDayValue = firstDay1;
        package1NextDayValue = nextDay1;
        package2TotalDay = totalDay2;
        package2FirstDayValue = firstDay2;
        package2NextDayValue = nextDay2;
    }

    public InvestmentData(CsvRow row) : this(row.Int("id"), row.String("name"), row.Float("price"),
        row.Int("total_day_p1"), row.Int("first_day_value_p1"), row.Int("next_day_value_p1"),
        row.Int("total_day_p2"), row.Int("first_day_value_p2"), row.Int("next_day_value_p2"))
    {
        (package1androidStore, package1iosStore) = (row.String("androidIdStore_p1"), row.String("iosIdStore_p1"));
        (package2androidStore, package2iosStore) = (row.String("androidIdStore_p2"), row.String("iosIdStore_p2"));
    }

    /// <summary>
    /// The getter turns the stored name into a localization key, so "Big Fund" is looked up as
    /// "big_fund". It therefore doesn't return what the setter stored.
    /// </summary>
    public string Name { get => Localize.GetLocalizedString(name.ToLowerInvariant().Replace(' ', '_')); set => name = value; }
    public int Id { get => id; set => id = value; }
    public float Price { get => price; set => price = value; }
    public int Package1TotalDay { get => package1TotalDay; set => package1TotalDay = value; }
    public int Package1FirstDayValue { get => package1FirstDayValue; set => package1FirstDayValue = value; }
    public int Package1NextDayValue { get => package1NextDayValue; set => package1NextDayValue = value; }
    public int Package2TotalDay { get => package2TotalDay; set => package2TotalDay = value; }
    public int Package2FirstDayValue { get => package2FirstDayValue; set => package2FirstDayValue = value; }
    public int Package2NextDayValue { get => package2NextDayValue; set => package2NextDayValue = value; }

    /// <summary>
    /// Asks the store for the product of the first package, and shows the plain table price when
    /// the store returns null or an empty text.
    /// </summary>
    public string PriceString =>
        Store.Instance.GetPriceStringById($"com.krelo.tovan.brushkin.investment_{id}_{package1TotalDay}day") is { Length: > 0 } text ? text : $"{price}";

    /// <summary>
    /// Day 0 is paid on top of the total days: with a first value of 100, a next value of 20 and 7
    /// days, this is 100 + 7 * 20 = 240.
    /// </summary>
    public int TotalValueP1 => package1FirstDayValue + package1TotalDay * package1NextDayValue;
    public int TotalValueP2 => package2FirstDayValue + package2TotalDay * package2NextDayValue;
    public string Package1Title => Title(package1TotalDay);
    public string Package2Title => Title(package2TotalDay);

    static string Title(int days) => Numerals.Plural("days_count", days);

    public string GetIdStore(int packageID) => packageID switch
    {
        0 => Store.ProductId(package1androidStore, package1iosStore),
        1 => Store.ProductId(package2androidStore, package2iosStore),
        _ => "",
    };

    /// <summary>
    /// The current platform's ids are tried first, then the Android ids on any platform. An id that
    /// matches none gives -1.
    /// </summary>
    public int GetPackageId(string productId) => productId == GetIdStore(0) ? 0 : productId == GetIdStore(1) ? 1
        : productId == package1androidStore ? 0 : productId == package2androidStore ? 1 : -1;

    /// <summary>
    /// Takes a length in days, not a package id: 7 gives package 0 and any other number package 1,
    /// whatever the table says.
    /// </summary>
    public int GetPackageId(int totalDay) => totalDay == Week ? 0 : 1;

    public int GetTotalDay(int packageId)
    {
        if (packageId is 0 or 1) return packageId == 0 ? package1TotalDay : package2TotalDay;
        Log.Error("Wrong packageId: " + packageId);
        return -1;
    }

    /// <summary>Reward of a day; -1 for a day outside the package.</summary>
    public int GetDayValue(int packageId, int claimDay) => packageId switch
    {
        0 => InstantDayValue(claimDay, package1TotalDay, package1FirstDayValue, package1NextDayValue),
        1 => InstantDayValue(claimDay, package2TotalDay, package2FirstDayValue, package2NextDayValue),
        _ => 0,
    };

    /// <summary>Sum of the rewards that remain after a claim.</summary>
    public int GetOtherValue(int packageId, int claimDay) => packageId switch
    {
        0 => OtherDay(claimDay, package1TotalDay, package1NextDayValue),
        1 => OtherDay(claimDay, package2TotalDay, package2NextDayValue),
        _ => 0,
    };

    /// <summary>
    /// Both ends are valid: with 7 days, day 0 pays the first value, days 1 to 7 the next value,
    /// and day 8 gives -1.
    /// </summary>
    public int InstantDayValue(int claimDay, int totalDay, int firstDayValue, int nextDayValue) =>
        claimDay < 0 || claimDay > totalDay ? -1 : claimDay == 0 ? firstDayValue : nextDayValue;

    /// <summary>
    /// After day 2 of 7 with a next value of 20, (7 - 2) * 20 = 100 remains; after day 7, nothing
    /// does.
    /// </summary>
    public int OtherDay(int claimDay, int totalDay, int nextDayValue) =>
        claimDay < 0 || claimDay > totalDay ? -1 : (totalDay - claimDay) * nextDayValue;

    /// <summary>
    /// The package id is tested first because GetTotalDay logs an error for an unknown one.
    /// </summary>
    public string ClaimTittle(int packageId, int claimDay) =>
        packageId is not (0 or 1) || claimDay < 0 || claimDay > GetTotalDay(packageId) ? "" : $"{claimDay}/{(packageId == 0 ? Package1Title : Package2Title)}";
}

/// <summary>An investment that the player bought.</summary>
public partial class InvestmentPlayerPrefData
{
    public int id;
    public int packageId;
    /// <summary>The last claimed day; -1 before the first claim.</summary>
    public int claimedDay = -1;
    /// <summary>
    /// Stays null until a claim is made while the server's time is known.
    /// </summary>
    public TimeInGame? claimedDate;

    public InvestmentPlayerPrefData() { }

    public InvestmentPlayerPrefData(int id, int packageId, int claimedDay, TimeInGame claimedDate)
    {
        this.id = id;
        this.packageId = packageId;
        this.claimedDay = claimedDay;
        this.claimedDate = claimedDate;
    }

    public int Id { get => id; set => id = value; }
    public int PackageId { get => packageId; set => packageId = value; }
    public int ClaimedDay { get => claimedDay; set => claimedDay = value; }
    [PublicApi] public TimeInGame? ClaimedDate { get => claimedDate; set => claimedDate = value; }

    /// <summary>The server's time; null while it is unknown.</summary>
    public DateTime? TimeNow => UtilityGame.serverNow;

    /// <summary>
    /// Searches the table on each access and logs an error if the id is missing, so callers must
    /// handle null.
    /// </summary>
    public InvestmentData? Data
    {
        get
        {
            var data = ObjectDataManager.Instance.listInvestmentData.Find(row => row.id == id);
            if (data == null) Log.Error("Can't find investment: " + this);
            return data;
        }
    }

    /// <summary>
    /// The -2 for a missing row lies below the initial claimedDay of -1, so a bare comparison would
    /// call the investment complete; IsComplete tests Data for that reason.
    /// </summary>
    public int TotalDay => Data?.GetTotalDay(packageId) ?? -2;
    /// <summary>An investment that is missing in the tables doesn't count as complete, because a later version may contain it again.</summary>
    public bool IsComplete => Data != null && claimedDay >= TotalDay;

    /// <summary>Whether the daily reward can be claimed, by the server's date. Without the server's time, only the first one can.</summary>
    public bool IsCanClaim => claimedDay == -1 || TimeNow is { } now && claimedDate?.IsDayOver(now) != false;

    /// <summary>
    /// Moves from -1 to 0 on the first claim, so afterwards claimedDay is the day to pass to
    /// GetDayValue. Without the server's time the old date stays; if that is null, IsCanClaim
    /// allows the next claim once the time is known.
    /// </summary>
    public void Claim()
    {
        claimedDay++;
        if (TimeNow is { } now) claimedDate = new(now);
    }

    /// <summary>
    /// Must not use Data or TotalDay: Data formats this object in its error message, so a missing
    /// row would recurse endlessly.
    /// </summary>
    public override string ToString() => UtilityGame.Format("{0} {1} {2}", id, packageId, claimedDay);
}

using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;
using static Krelo.Profile.LimitedEventTab;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Events;

/// <summary>Somebody comes for more than a year, every noon and in summer every other, and takes part in whatever is on, with the
/// switches of the game.</summary>
/// <remarks>What he does and takes stands in YearTests.Deeds.cs.</remarks>
[Trait("Takes", "long")]
public sealed partial class YearTests : LivedStreetTest
{
    /// <summary>From a quiet October until both feasts have come again.</summary>
    static readonly DateTime first = new(2026, 10, 5, 12, 0, 0), last = new(2027, 12, 12, 12, 0, 0);

    /// <summary>He is started anew each so many days; in between he stands in the street.</summary>
    const int LongestStay = 12;

    /// <summary>On these days a copy is made, and after so many others it is brought back.</summary>
    static readonly Dictionary<DateTime, int> copies = new() { [new(2026, 12, 22)] = 3, [new(2027, 10, 30)] = 2 };
    /// <summary>Nights in which the clock is set back an hour, soon after midnight: while lanterns hang, while it snows, and in May.</summary>
    static readonly HashSet<DateTime> longNights = [new(2026, 10, 20), new(2026, 12, 16), new(2027, 5, 12)];
    /// <summary>The first day on which he is away, and that of his return.</summary>
    static readonly DateTime leaves = new(2027, 2, 10), returns = new(2027, 2, 19);

    YearBook book = new();

    public YearTests() : base(first, won: 30)
    {
        Player.accumulateSpendLocal = 10;                  // a friend of the house
        Hub.SaveDataPlayerCreated();
    }

    [Fact]
    public void Every_event_opens_pays_once_ends_and_comes_again()
    {
        (string Game, YearBook Book, DateTime Until)? copy = null;
        int days = 0;
        for (var noon = first; noon < last; noon = noon.AddDays(1))
        {
            if (noon.Date >= leaves && noon.Date < returns || noon.Month is > 2 and < 10 && noon.DayOfYear % 2 == 0 && !longNights.Contains(noon.Date))
                continue;
            bool isBack = noon.Date == returns;
            if (longNights.Contains(noon.Date)) LiveLongNight(noon.Date);
            else
            {
                if (days++ % LongestStay == 0 || isBack) Start(noon, Hero);
                else Stay(noon);
                Assert.Equal((noon, isBack), (noon, Met.Contains(GiftRetention)));
                LiveDay();
            }
            if (copies.TryGetValue(noon.Date, out int others))
            {
                copy = (Copy(), book.Clone(), noon.AddDays(others));
                BringBack(copy.Value.Game);
                Assert.Equal("", TakeAll());
            }
            else if (copy is var (game, then, until) && noon == until)
            {
                BringBack(game);
                (book, copy) = (then, null);
                LiveDay();                                 // the days since then never were
            }
        }
        book.Check();
        Assert.Equal([], Complaints);
    }

    /// <summary>Does what there is to do and takes what that brings. Nothing of it can be had again, also not after a new start.</summary>
    void LiveDay()
    {
        book.Open(Now);
        Live();
        TakeAll();
        bool startsAnew = Now.Day % 10 == 0;
        if (startsAnew) Start(Now, Hero);
        if (startsAnew || book.HasNews) Assert.Equal("", TakeAll());
    }

    /// <summary>What the new day gives is his at once, and neither the hour that comes twice nor the second midnight brings it again.</summary>
    void LiveLongNight(DateTime midnight)
    {
        Start(midnight.AddMinutes(20), Hero);
        LiveDay();
        Start(midnight.AddMinutes(-39), Hero);
        Assert.Equal("", TakeAll());
        Stay(midnight.AddMinutes(5));
        Assert.Equal("", TakeAll());
    }
}

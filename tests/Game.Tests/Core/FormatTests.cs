/*
 * Checks the conversion of numbers, times, dates and versions to text and back. Tests that depend
 * on a language create a stage and register the core parts first, then set the current language;
 * the others call the functions directly.
 */
using Krelo.Core;

namespace Krelo.Tests.Core;

public class FormatTests
{
    /// <summary>
    /// Abbreviation starts at 10000, and digits are cut, not rounded: 12399 gives 12.3K, and 999999
    /// stays at 999.9K instead of reaching 1000K. A zero after the point is dropped, so 10099 gives
    /// 10K.
    /// </summary>
    [Theory]
    [InlineData(-5, "-5"), InlineData(9999, "9999"), InlineData(10000, "10K"), InlineData(10099, "10K"), InlineData(10100, "10.1K"), InlineData(12399, "12.3K")]
    [InlineData(999999, "999.9K"), InlineData(1250000, "1.2M"), InlineData(2147483647, "2.1B"), InlineData(1500000000000, "1.5T")]
    public void Large_numbers_are_abbreviated_and_rounded_down(long number, string text) => Assert.Equal(text, UtilityGame.ConvertKMT(number));

    [Theory]
    [InlineData(0.5f, "0.5"), InlineData(10100f, "10.1K"), InlineData(1.5e12f, "1.5T")]
    public void Large_fractions_are_abbreviated(float number, string text) => Assert.Equal(text, UtilityGame.ConvertKMT(number));

    /// <summary>
    /// The Russian row needs three plural forms: 22 takes the form for numbers ending in 2, but 12
    /// is an exception and takes the one for many. Its thousands are separated by a no-break space.
    /// </summary>
    [Theory]
    [InlineData(LanguageType.English, "3480", "12,345", "12.3K", "1.5 x", "1 day", "2 days", "5 days")]
    [InlineData(LanguageType.German, "3480", "12.345", "12,3K", "1,5 x", "1 Tag", "2 Tage", "5 Tage")]
    [InlineData(LanguageType.Russian, "3480", "12\u00A0345", "12,3K", "1,5 x", "1 день", "22 дня", "12 дней")]
    [InlineData(LanguageType.Japanese, "3480", "12,345", "12.3K", "1.5 x", "1日", "2日", "5日")]
    public void Numbers_and_plurals_follow_the_language(LanguageType language, string four, string five, string few, string half, params string[] days)
    {
        using var stage = new Engine.Stage(new() { Seed = 1 });
        CoreParts.Register(stage);
        Localize.CurrentLanguage = language;
        Assert.Equal([four, five, few, half],
            [UtilityGame.FormatNumber(3480), UtilityGame.FormatNumber(12345), UtilityGame.ConvertKMT(12345), UtilityGame.Format("{0} x", 1.5f)]);
        // The number is read from the leading digits of the expected text, so "22 дня" asks for
        // the plural of 22.
        Assert.Equal(days, days.Select(text => Numerals.Plural("days_count", long.Parse(string.Concat(text.TakeWhile(char.IsDigit))))));
    }

    [Fact]
    public void Decimals_have_a_comma_in_the_languages_that_use_one()
    {
        using var stage = new Engine.Stage(new() { Seed = 1 });
        CoreParts.Register(stage);
        var withComma = Language.All.Where(language =>
        {
            // The filter switches the language for each entry just before it formats, as Decimal
            // follows the current one.
            Localize.CurrentLanguage = language.Type;
            return Numerals.Decimal(1.5, "0.0") == "1,5";
        });
        // Sorting the codes makes the result independent of the order in the language list.
        Assert.Equal("de es fr id it pl pt ru vi", string.Join(' ', withComma.Select(language => language.Code).Order()));
    }

    [Fact]
    public void Format_returns_an_error_text_for_invalid_placeholders()
    {
        Assert.Equal("1 of 2", UtilityGame.Format("{0} of {1}", 1, 2));
        // An index without a value, an unclosed brace and a null text all end in the same error
        // text instead of an exception.
        Assert.All(["{0} {1}", "{0", null], text => Assert.Equal("Error Content!", UtilityGame.Format(text, 1)));
    }

    [Fact]
    public void Times_are_formatted()
    {
        // A time span shows its total hours, here 100, while a number of seconds wraps at a day:
        // 90000 s are 25 hours and give 01:00:00.
        Assert.Equal("100:05:09", UtilityGame.TimeSpanToString(new(100, 5, 9)));
        Assert.Equal("23:59:59", UtilityGame.ConvertIntTimeToString(86399));
        Assert.Equal("01:00:00", UtilityGame.ConvertIntTimeToString(90000));
        Assert.Equal("20210305070809", UtilityGame.ConvertTimeToString(UtilityGame.ConvertStringTime("20210305070809")));
    }

    /// <summary>
    /// The weekday may be left out, leaving a leading space. An unknown month, an empty text and
    /// null give null.
    /// </summary>
    [Theory]
    [InlineData(" 15 Nov 1994 08:12:31 GMT", "19941115081231")]
    [InlineData("Tue, 15 Nov 1994 08:12:31 GMT", "19941115081231")]
    [InlineData(" 15 Smarch 1994 08:12:31 GMT", null), InlineData("", null), InlineData(null, null)]
    public void Http_date_is_parsed_or_null(string? header, string? time) =>
        Assert.Equal(time, UtilityGame.GetTimeFromString(header) is { } read ? UtilityGame.ConvertTimeToString(read) : null);

    /// <summary>
    /// Each part gets two decimal digits: 2 * 10000 + 10 * 100 + 5 = 21005. Thus 2.10 ranks above
    /// 2.9, which a comparison as text would get wrong.
    /// </summary>
    [Theory]
    [InlineData("1.2.3", 10203), InlineData("2.10.5", 21005)]
    public void Versions_can_be_compared(string version, int number) => Assert.Equal(number, UtilityGame.ConvertVersionToNumber(version));

    /// <summary>
    /// Covers stacked accents and the barred Đ, which isn't a letter with a separate accent, as
    /// well as the ñ, which Vietnamese doesn't use.
    /// </summary>
    [Fact]
    public void Accents_are_removed() => Assert.Equal("AI 1 Dang Yen n", UtilityGame.RemoveSign4VietnameseString("ẲỊ 1 Đặng Yến ñ"));
}

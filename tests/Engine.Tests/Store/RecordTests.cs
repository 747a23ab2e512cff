/*
 * Checks how Record turns objects into JSON and back, using Hero and its base class Creature as
 * samples. The fields of the two classes differ in visibility, attributes and type, so the exact
 * text in the first test shows which are written and in what order. The other tests read texts
 * that are incomplete, faulty or hold extreme values.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Krelo.Engine.Tests.Store;

public class RecordTests
{
    enum Rank { Low, High = 5 }

    class Creature
    {
        public string name = "nobody";
        public int life = 10;
        public int Half => life / 2;
    }

    sealed class Hero : Creature
    {
        public float speed = 1.5f;
        public Rank rank;
        [JsonInclude] int _gold = 7;
        /// <summary>
        /// Private and without JsonInclude, so it is not written. Gold comes out right only if
        /// reading leaves it at 1: with _gold 50 the sum is 50 + 1 - 1.
        /// </summary>
        int purse = 1;
        [NonSerialized] public int seen;
        [JsonInclude] public long Score { get; private set; } = 4_000_000_000;
        public List<int>? worn = [1, 2];
        public Creature? pet;
        public Vector2 place;

        public int Gold => _gold + purse - 1;
    }

    [Fact]
    public void Fields_are_written_in_the_order_of_their_declaration_base_fields_first()
    {
        var culture = CultureInfo.CurrentCulture;
        // With this culture 1.5 would be printed as 1,5 and -3 as ~3, so the expected text proves
        // that the culture has no influence.
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = ",", NegativeSign = "~" } };
        try
        {
            Assert.Equal("""{"name":"Ơn & \"Co\"","life":-3,"speed":1.5,"rank":5,"_gold":7,"Score":4000000000,"worn":[1,2],"pet":null,"place":{"x":0.5,"y":-1}}""",
                Record.Write(new Hero { name = "Ơn & \"Co\"", life = -3, rank = Rank.High, seen = 9, place = new(0.5f, -1) }));
            Assert.Equal(0.25f, Record.Read<Hero>("""{"speed":0.25}""").speed);
        }
        finally { CultureInfo.CurrentCulture = culture; }
    }

    [Fact]
    public void Missing_fields_keep_their_initial_values_and_unknown_ones_are_ignored()
    {
        var hero = Record.Read<Hero>("""{"_gold":50,"hat":{"size":[1,2]},"pet":{"life":3},"Half":99,"rank":5}""");
        Assert.Equal((50, 10, "nobody", Rank.High, 4_000_000_000), (hero.Gold, hero.life, hero.name, hero.rank, hero.Score));
        Assert.Equal([1, 2], hero.worn!);
        Assert.Equal(("nobody", 3), (hero.pet!.name, hero.pet.life));
    }

    [Theory]
    [InlineData("""{"pet":{"life":"many"}}""", "$.pet.life")]
    [InlineData("""{"worn":[1,2,{}]}""", "$.worn[2]")]
    [InlineData("""{"speed":1""", "$")]
    [InlineData("", "$")]
    [InlineData("null", "no record")]
    public void Error_in_a_text_names_the_field(string text, string place)
    {
        // The message has to name both the place, such as $.worn[2] for the third element, and the
        // record type. TryRead reports the same texts by returning false.
        var error = Assert.Throws<JsonException>(() => Record.Read<Hero>(text));
        Assert.Contains(place, error.Message);
        Assert.Contains(nameof(Hero), error.Message);
        Assert.False(Record.TryRead<Hero>(text, out _));
    }

    [Fact]
    public void Infinity_and_the_smallest_integer_are_preserved()
    {
        // JSON has no number for infinity, so writing and reading have to agree on another form
        // for it.
        var hero = Record.Read<Hero>(Record.Write(new Hero { speed = float.PositiveInfinity, life = int.MinValue, pet = new() }));
        Assert.Equal((float.PositiveInfinity, int.MinValue), (hero.speed, hero.life));
    }
}

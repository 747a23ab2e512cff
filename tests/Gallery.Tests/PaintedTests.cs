using SkiaSharp;

namespace Krelo.Gallery.Tests;

/// <summary>How some exhibits look when they are painted: the mean colour of each field of 16 x 9, in "painted.txt". Cards may round otherwise, but not much.
/// Whoever changes a look on purpose renews them with SEEN, as all summaries.</summary>
public class PaintedTests
{
    const int Width = 640, Height = 360, Columns = 16, Rows = 9, Near = 3;

    static readonly string[] groups = ["basics", "effects", "hud", "lands", "look", "popup", "text", "widgets", "skills"];

    [Fact]
    public void Exhibits_are_painted_as_they_were()
    {
        var now = new SortedDictionary<string, string>(StringComparer.Ordinal);
        Hidden.Run(device =>
        {
            foreach (var exhibit in Exhibits.All.Where(exhibit => groups.Contains(exhibit.Name.Split('/')[0]) && exhibit.Name.Count('/') < 2))
            {
                using var picture = Pictures.Take(device, exhibit, size: (Width, Height))[0];
                now[exhibit.Name] = Fields(picture, Columns, Rows);
            }
        }, Width, Height);
        Compare("painted.txt", now);
    }

    /// <summary>Compares fields of colours with those in a file, or writes down anew what was meant.</summary>
    internal static void Compare(string name, IReadOnlyDictionary<string, string> now)
    {
        var file = Book.FileOf(name);
        var before = File.ReadLines(file).Select(line => line.Split(' ')).ToDictionary(line => line[0], line => line[1]);
        List<string> all = [.. before.Keys.Union(now.Keys).Order(StringComparer.Ordinal)], others = all.FindAll(one => Differ(before.GetValueOrDefault(one, ""), now.GetValueOrDefault(one, "")));
        var meant = others.Where(one => Book.IsMeant(name, one)).ToHashSet();
        if (meant.Count > 0)
            File.WriteAllLines(file, all.Select(one => (Name: one, Fields: (meant.Contains(one) ? now : before).GetValueOrDefault(one))).Where(one => one.Fields != null).Select(one => $"{one.Name} {one.Fields}"));
        Assert.Equal("", string.Join('\n', others.Where(one => !meant.Contains(one)).Select(one => $"{one}: {Tell(before.GetValueOrDefault(one, ""), now.GetValueOrDefault(one, ""))}")));
    }

    /// <summary>How many fields have changed, and the first of them.</summary>
    static string Tell(string before, string now)
    {
        if (before == "" || now == "") return before == "" ? "new" : "gone";
        if (before.Length != now.Length) return "other fields";
        var fields = Enumerable.Range(0, now.Length / 3).Where(i => Differ(before.Substring(i * 3, 3), now.Substring(i * 3, 3))).ToList();
        return $"{fields.Count} of {now.Length / 3} fields, first the {fields[0] + 1}. from {Colour(before)} to {Colour(now)}";

        string Colour(string all) => "#" + string.Concat(all.Substring(fields[0] * 3, 3).Select(letter => $"{Letters.Alphabet.IndexOf(letter) * 4:x2}"));
    }

    /// <summary>The mean colour of each of so many fields.</summary>
    internal static string Fields(SKBitmap picture, int columns, int rows)
    {
        using var small = picture.Resize(new SKImageInfo(columns * 4, rows * 4), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        var fields = new char[columns * rows * 3];
        for (int i = 0; i < columns * rows; i++)
        {
            var sum = new int[3];
            for (int j = 0; j < 16; j++)
            {
                var pixel = small.GetPixel(i % columns * 4 + j % 4, i / columns * 4 + j / 4);
                (sum[0], sum[1], sum[2]) = (sum[0] + pixel.Red, sum[1] + pixel.Green, sum[2] + pixel.Blue);
            }
            for (int c = 0; c < 3; c++) fields[i * 3 + c] = Letters.Alphabet[sum[c] / 64];
        }
        return new(fields);
    }

    static bool Differ(string before, string now) =>
        before.Length != now.Length || before.Zip(now).Any(pair => Math.Abs(Letters.Alphabet.IndexOf(pair.First) - Letters.Alphabet.IndexOf(pair.Second)) >= Near);
}

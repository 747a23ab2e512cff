using SkiaSharp;

namespace Krelo.Gallery.Tests;

/// <summary>How some exhibits look when they are painted: the mean colour of each field of 16 x 9, in "painted.txt". Cards may round otherwise, but not much.
/// Whoever changes a look on purpose renews them, together with "seen.txt".</summary>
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

    /// <summary>Compares fields of colours with those in a file, or writes them anew.</summary>
    internal static void Compare(string name, IReadOnlyDictionary<string, string> now)
    {
        var file = Book.FileOf(name);
        if (Book.IsNew)
        {
            File.WriteAllLines(file, now.OrderBy(one => one.Key, StringComparer.Ordinal).Select(one => $"{one.Key} {one.Value}"));
            return;
        }
        var before = File.ReadLines(file).Select(line => line.Split(' ')).ToDictionary(line => line[0], line => line[1]);
        Assert.Equal("", string.Join(' ', before.Keys.Union(now.Keys).Where(one => Differ(before.GetValueOrDefault(one, ""), now.GetValueOrDefault(one, "")))));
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
            for (int c = 0; c < 3; c++) fields[i * 3 + c] = Writer.Alphabet[sum[c] / 64];
        }
        return new(fields);
    }

    static bool Differ(string before, string now) =>
        before.Length != now.Length || before.Zip(now).Any(pair => Math.Abs(Writer.Alphabet.IndexOf(pair.First) - Writer.Alphabet.IndexOf(pair.Second)) >= Near);
}

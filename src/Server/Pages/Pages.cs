using System.Net;
using System.Text;
using System.Text.RegularExpressions;

namespace Krelo.Server;

/// <summary>Web pages with news, pictures and characters, in all languages of the game. Their sources are in content/pages.</summary>
/// <remarks>All paths are known beforehand: no input from a request becomes part of a file path.</remarks>
sealed partial class Pages(string content, Facts facts)
{
    const string Frame = "frame", Svg = "image/svg+xml";
    const string Goat = "five-leg-goat";
    static readonly string[] lands = ["title", "almost-village", "pressed-woods", "paperwhite", "loose-leaf-cliffs", "sealwax-court", "the-spill"],
        sheets = ["0_sky", "1_far", "2_mid", "3_near", "4_ground"];

    [GeneratedRegex(@"\{\{([a-z0-9_]+)(?: ([a-z-]+))?\}\}")] private static partial Regex Place { get; }

    /// <summary>The pages in the content folder of the given file. Null if there are none.</summary>
    public static Pages? Beside(string? factsFile, Facts facts) =>
        Path.GetDirectoryName(Path.GetDirectoryName(factsFile)) is { } content && File.Exists(Path.Combine(content, "pages", Frame + ".html"))
            ? new(content, facts)
            : null;

    string In(params string[] way) => Path.Combine([content, .. way]);

    public void AddRoutes(RouteTable routes)
    {
        foreach (var page in Directory.GetFiles(In("pages"), "*.html").Select(Path.GetFileNameWithoutExtension).OfType<string>().Except([Frame]))
            foreach (var (code, language) in facts.languages)
                Keep($"{code}/{page}", "text/html; charset=utf-8", () => Encoding.UTF8.GetBytes(Write(page, code, language)));
        Show("look.css", "text/css; charset=utf-8", "pages", "look.css");
        foreach (var drawing in (string[])["paper", "ribbon", "plate"]) Show(drawing + ".svg", Svg, "pages", drawing + ".svg");
        foreach (var (name, letters) in (ReadOnlySpan<(string, string)>)[("display", "display"), ("body", "body"), ("thai", "NotoSansThai-Bold")])
            Show(name + ".ttf", "font/ttf", "fonts", letters + ".ttf");
        foreach (var place in (string[])["shop_sketch", "rivals_sketch"]) Show($"places/{place}.svg", Svg, "art", "places", place + ".svg");
        Show("icon.svg", Svg, "art", "heroes", "hero0", "head.svg");
        foreach (var land in lands)
            foreach (var sheet in sheets) Show($"lands/{land}/{sheet}.svg", Svg, "art", "lands", land, sheet + ".svg");
        for (int hero = 0; hero < 5; hero++) Stand($"hero{hero}", In("art", "heroes", $"hero{hero}"), In("art", "skeleton.json"));
        Stand(Goat, In("art", "monsters", Goat), In("art", "monsters", Goat, "rig.json"));

        void Show(string name, string type, params string[] way) => Keep(name, type, () => File.ReadAllBytes(In(way)));
        void Stand(string name, string parts, string rig) => Keep($"people/{name}.svg", Svg, () => Encoding.UTF8.GetBytes(Figure.Compose(parts, rig)));

        // Each file is created once and shared by all responses.
        void Keep(string name, string type, Func<byte[]> make)
        {
            GameResponse? made = null;
            routes.Get("/pages/" + name, _ => made ??= new(make(), type));
        }
    }

    // ---- text

    string Write(string page, string code, string language)
    {
        var words = new Dictionary<string, string>();
        foreach (var name in (string[])["English", language])  // English replaces missing translations
            foreach (var line in File.ReadLines(In("languages", name + ".txt")))
                if (line.IndexOf(" = ", StringComparison.Ordinal) is > 0 and var at) words[line[..at]] = line[(at + 3)..];
        string Fill(string file, string inside) =>
            Place.Replace(File.ReadAllText(In("pages", file + ".html")), place => (place.Groups[1].Value, place.Groups[2].Value) switch
        {
            ("page", _) => inside,
            ("code", _) => code,
            ("land", var land) => string.Concat(sheets.Select(sheet => $"<img src=\"/pages/lands/{land}/{sheet}.svg\" alt=\"\">")),
            (var key, _) => Html(words.GetValueOrDefault(key, "")),
        });
        return Fill(Frame, Fill(page, ""));
    }

    /// <summary>Converts the game's text format to HTML. A line that begins with "#" is a heading.</summary>
    static string Html(string text)
    {
        var lines = text.Split("\\n").Select(line =>
            line.StartsWith("# ") ? $"<h3>{WebUtility.HtmlEncode(line[2..])}</h3>" : WebUtility.HtmlEncode(line) + "<br>");
        var all = string.Concat(lines);
        return all.EndsWith("<br>") ? all[..^4] : all;
    }
}

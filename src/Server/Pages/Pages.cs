/*
 * Serves web pages in each of the game's languages, with their styles, fonts and pictures, under
 * /pages/. AddRoutes lists the pages and registers a route for each file, but contents are only
 * read or composed at a route's first request and then stay in memory. Render fills a page with
 * translated text and sets it into the frame, while Figure.Compose draws the characters.
 */
using System.Net;
using System.Text;
using System.Text.RegularExpressions;

namespace Krelo.Server;

/// <summary>Web pages with news, pictures and characters, in all languages of the game. Their sources are in content/pages.</summary>
/// <remarks>All paths are known beforehand: no input from a request becomes part of a file path.</remarks>
sealed partial class Pages(string content, GameData gameData)
{
    const string Template = "frame", Svg = "image/svg+xml";
    const string Goat = "five-leg-goat";
    /// <summary>
    /// The pages' "land" placeholder builds its image paths from these layers, so it has to name
    /// one of these lands, or its images have no route.
    /// </summary>
    static readonly string[] lands = ["title", "almost-village", "pressed-woods", "paperwhite", "loose-leaf-cliffs", "sealwax-court", "the-spill"],
        layers = ["0_sky", "1_far", "2_mid", "3_near", "4_ground"];

    /// <summary>
    /// The first group is a key, the second an optional argument, empty if absent: "{{land title}}"
    /// gives "land" and "title".
    /// </summary>
    [GeneratedRegex(@"\{\{([a-z0-9_]+)(?: ([a-z-]+))?\}\}")] private static partial Regex Placeholder { get; }

    /// <summary>The pages in the content folder of the given file. Null if there are none.</summary>
    public static Pages? FindBeside(string? gameDataPath, GameData gameData) =>
        Path.GetDirectoryName(Path.GetDirectoryName(gameDataPath)) is { } content && File.Exists(Path.Combine(content, "pages", Template + ".html"))
            ? new(content, gameData)
            : null;

    string PathOf(params string[] path) => Path.Combine([content, .. path]);

    public void AddRoutes(RouteTable routes)
    {
        // The folder is listed only here, so a page added later has no route until the next start.
        // The frame is no page of its own.
        foreach (var page in Directory.GetFiles(PathOf("pages"), "*.html").Select(Path.GetFileNameWithoutExtension).OfType<string>().Except([Template]))
            foreach (var (code, language) in gameData.languages)
                AddCached($"{code}/{page}", "text/html; charset=utf-8", () => Encoding.UTF8.GetBytes(Render(page, code, language)));
        Show("look.css", "text/css; charset=utf-8", "pages", "look.css");
        foreach (var drawing in (string[])["paper", "ribbon", "plate"]) Show(drawing + ".svg", Svg, "pages", drawing + ".svg");
        foreach (var (name, letters) in (ReadOnlySpan<(string, string)>)[("display", "display"), ("body", "body"), ("thai", "NotoSansThai-Bold")])
            Show(name + ".ttf", "font/ttf", "fonts", letters + ".ttf");
        foreach (var place in (string[])["shop_sketch", "rivals_sketch"]) Show($"places/{place}.svg", Svg, "art", "places", place + ".svg");
        Show("icon.svg", Svg, "art", "heroes", "hero0", "head.svg");
        foreach (var land in lands)
            foreach (var sheet in layers) Show($"lands/{land}/{sheet}.svg", Svg, "art", "lands", land, sheet + ".svg");
        // The heroes share one skeleton, while the goat brings its own rig.
        for (int hero = 0; hero < 5; hero++) AddFigure($"hero{hero}", PathOf("art", "heroes", $"hero{hero}"), PathOf("art", "skeleton.json"));
        AddFigure(Goat, PathOf("art", "monsters", Goat), PathOf("art", "monsters", Goat, "rig.json"));

        void Show(string name, string type, params string[] path) => AddCached(name, type, () => File.ReadAllBytes(PathOf(path)));
        void AddFigure(string name, string parts, string rig) => AddCached($"people/{name}.svg", Svg, () => Encoding.UTF8.GetBytes(Figure.Compose(parts, rig)));

        // Each file is created once and shared by all responses.
        void AddCached(string name, string type, Func<byte[]> make)
        {
            // Each call captures its own variable, so each route keeps its own response. If make
            // throws, it stays null and the next request tries again. Later changes to the files
            // don't show until a restart.
            GameResponse? made = null;
            routes.Get("/pages/" + name, _ => made ??= new(make(), type));
        }
    }

    // ---- text

    string Render(string page, string code, string language)
    {
        var words = new Dictionary<string, string>();
        foreach (var name in (string[])["English", language])  // English replaces missing translations
            foreach (var line in File.ReadLines(PathOf("languages", name + ".txt")))
                if (line.IndexOf(" = ", StringComparison.Ordinal) is > 0 and var at) words[line[..at]] = line[(at + 3)..];
        // Inserted text isn't searched for placeholders again. The names "page", "code" and "land"
        // are matched first and can't serve as keys of texts.
        string Fill(string file, string inside) =>
            Placeholder.Replace(File.ReadAllText(PathOf("pages", file + ".html")), place => (place.Groups[1].Value, place.Groups[2].Value) switch
        {
            ("page", _) => inside,
            ("code", _) => code,
            ("land", var land) => string.Concat(layers.Select(sheet => $"<img src=\"/pages/lands/{land}/{sheet}.svg\" alt=\"\">")),
            (var key, _) => Html(words.GetValueOrDefault(key, "")),
        });
        // The page is filled first, then inserted into the frame as finished HTML, without
        // encoding.
        return Fill(Template, Fill(page, ""));
    }

    /// <summary>Converts the game's text format to HTML. A line that begins with "#" is a heading.</summary>
    static string Html(string text)
    {
        // Splits at a backslash followed by the letter n, not at a real line break, as each text
        // takes up one line of its file.
        var lines = text.Split("\\n").Select(line =>
            line.StartsWith("# ") ? $"<h3>{WebUtility.HtmlEncode(line[2..])}</h3>" : WebUtility.HtmlEncode(line) + "<br>");
        var all = string.Concat(lines);
        // Breaks within the text itself are encoded by now, so this only removes the one added
        // after the last line. Empty text stays empty.
        return all.EndsWith("<br>") ? all[..^4] : all;
    }
}

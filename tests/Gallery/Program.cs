/*
 * Turns the command line into one job and an exit code. The modes are tested from top to bottom
 * and the first that fits returns, so their order decides when several are given. What is left
 * must start with the name of an exhibit, which opens in a window without --out and is otherwise
 * rendered to a file. The jobs that draw pictures or measure frames run inside HeadlessDevice.Run,
 * which hands them a graphics device.
 */
using Krelo.Desktop;
using Krelo.Engine;
using Krelo.Gallery;
using SkiaSharp;

const string help = """
    gallery --list                       lists all exhibits
    gallery NAME                         opens one in a window               [--frame-times]
    gallery NAME --out FILE.png          renders one to a picture
    gallery NAME --strip N --out FILE    renders N frames side by side       [--every SECONDS] [--columns N]
    gallery --all --out FOLDER           renders all, and an overview; fails if an error is logged   [--only GROUP/,NAME]
    gallery clip/hero0/dash --out FILE   renders one clip of any figure frame by frame; clips/high-hen: all clips of a figure
    gallery --bench NAME --game FILE     measures frame times of an exhibit, and start-up times of the game
    gallery --paint                      measures how long it takes to paint the drawings of each land
    gallery --load 3840x2160             loads all drawings for a screen of that size; fails if an error is logged
    gallery --session HOURS              simulates hours of play and prints the memory in use   [--blind: renders nothing]
    Size: --size 2560x1440               Part of the picture: --crop X,Y,WIDTH,HEIGHT
    Language: --language de              Texts 40 % longer: --wordy
    Second of the first frame: --from N  Simulated keys: --keys "D@1.5-2.1 J@2.2"
    """;

// Gives the argument right after the first occurrence of the name, or null if the name is absent
// or comes last.
string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var i && i + 1 < args.Length ? args[i + 1] : null;
// A missing or unreadable number gives the second argument. The invariant culture makes "0.5" mean
// the same on every machine.
float Number(string name, float otherwise) => float.TryParse(Option(name), System.Globalization.CultureInfo.InvariantCulture, out float n) ? n : otherwise;

// Set before an exhibit is looked up or a stage is built, so that whatever reads the variable
// later finds the chosen language.
Environment.SetEnvironmentVariable("LC_ALL", Option("--language") ?? "en");

if (args.Contains("--list"))
{
    foreach (var exhibit in Exhibits.All) Console.WriteLine(exhibit.Name);
    return 0;
}

if (args.Contains("--paint")) return HeadlessDevice.Run(Bench.MeasurePainting, 1280, 720);

// The option needs something after it, but not a number: "--session --blind" finds "--blind",
// cannot read it as hours and falls back to 2.
if (Option("--session") != null)
{
    float hours = Number("--session", 2);
    if (!args.Contains("--blind")) return HeadlessDevice.Run(device => Session.Run(device, hours), 1280, 720);
    Session.Run(device: null, hours);
    return 0;
}

if (Option("--bench") is { } scene) return HeadlessDevice.Run(device =>
{
    // An unknown name throws here, before anything is measured. The start of the game is timed
    // only after the exhibit, and only with --game.
    Bench.Run(device, Exhibits.Find(scene) ?? throw new ArgumentException($"There is no exhibit \"{scene}\"."));
    if (Option("--game") is { } game) Bench.MeasureStart(game);
}, width: 1280, height: 720);

(int, int)? size = Option("--size")?.Split('x') is [var w, var h] ? (int.Parse(w), int.Parse(h)) : null;
string? file = Option("--out");
Exhibit ApplyOptions(Exhibit exhibit)
{
    return args.Contains("--wordy") ? StartExhibits.LengthenTexts(exhibit) : exhibit;
}
// Name of the exhibit being drawn, put before each logged error. DrawAll changes it; with --load
// it stays as it is here.
string now = "";
// Without --out this does not apply, and "gallery --all" alone ends at the help text with exit
// code 1.
if (args.Contains("--all") && file != null) return FailOnErrors(errors => DrawAll(file, errors));
if (Option("--load")?.Split('x') is [var across, var down])
    return FailOnErrors(_ => HeadlessDevice.Run(device => AllArt.Load(device, int.Parse(across), int.Parse(down))));

// Runs some work, and fails if it logs an error.
int FailOnErrors(Func<List<string>, int> work)
{
    var errors = new List<string>();
    Journal.Written += (logLevel, text) =>
    {
        if (logLevel != LogLevel.Error) return;
        // The lock lets errors arrive from several threads; DrawAll takes the same one when it
        // adds an exception.
        lock (errors) errors.Add($"{now}: {text}");
    };
    int failed = work(errors);
    foreach (var error in errors) Console.Error.WriteLine(error);
    // One logged error is enough for exit code 1, even if the work itself reported success.
    return errors.Count > 0 ? 1 : failed;
}

int DrawAll(string file, List<string> errors) => HeadlessDevice.Run(device =>
{
    const int small = 480;
    var sheet = new List<(SKBitmap, string)>();
    // These are beginnings of names, not whole names: "match/1-1" also takes match/1-10 to
    // match/1-15.
    var groups = (Option("--only") ?? "").Split(',');
    foreach (var exhibit in Exhibits.All.Where(e => groups.Any(e.Name.StartsWith)).Select(ApplyOptions))
    {
        now = exhibit.Name;
        try
        {
            using var picture = Pictures.Take(device, exhibit, size: size)[0];
            // The slash becomes an underscore so that all pictures lie in one folder: art/ui is
            // saved as art_ui.png.
            Pictures.Save(picture, Path.Combine(file, exhibit.Name.Replace('/', '_') + ".png"));
            sheet.Add((Pictures.Shrink(picture, small), exhibit.Name));       // a thousand pictures of full size would need too much memory
        }
        catch (Exception error)                            // continues with the others
        {
            lock (errors) errors.Add($"{now}: {error}");
        }
    }
    Pictures.Save(Pictures.Sheet(sheet, 5, small), Path.Combine(file, "sheet.png"));
});

if (args.Length == 0 || args[0].StartsWith('-'))
{
    Console.WriteLine(help);
    return 1;
}
if (Exhibits.Find(args[0]) is not { } chosen)
{
    Console.Error.WriteLine($"There is no exhibit \"{args[0]}\"; --list names them all.");
    return 1;
}
chosen = ApplyOptions(chosen);
// Replaces the exhibit's own Play, so a match given keys is no longer played by its SimpleFighter.
if (Option("--keys") is { } keys) chosen = chosen with { Play = new Script(keys).Play };
if (file == null)
{
    // The fixed seed gives the stage the same start for its random numbers each time.
    using var stage = new Stage(new() { Seed = 7 });
    using var host = new Host(stage, () => stage.Build(chosen.Build),
        new() { Title = chosen.Name, Width = chosen.Size.Width, Height = chosen.Size.Height, PrintsFrameTimes = args.Contains("--frame-times") });
    host.Play();
    return 0;
}
return HeadlessDevice.Run(device =>
{
    int count = (int)Number("--strip", 1);
    var pictures = Pictures.Take(device, chosen, count, Number("--every", 0), size, Number("--from", -1));
    // Cuts each frame on its own before the sheet is put together, so the numbers refer to a
    // single frame.
    if (Option("--crop")?.Split(',') is [var cx, var cy, var cw, var ch])
        pictures = [.. pictures.Select(p => Pictures.Crop(p, int.Parse(cx), int.Parse(cy), int.Parse(cw), int.Parse(ch)))];
    // One frame is saved as it is. Several go on a sheet of at most 6 columns unless --columns
    // says otherwise: 8 frames give 6 columns with size 420, 4 frames give 4 columns with size
    // 640.
    Pictures.Save(count == 1 ? pictures[0] : Pictures.Sheet([.. pictures.Select(p => (p, ""))], (int)Number("--columns", Math.Min(count, 6)),
        count > 4 ? 420 : 640), file);
});

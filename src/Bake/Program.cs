/*
 * Bakes a content folder in one run: only if Bakery returns data are server.json and tables.bin
 * written to its data folder. The exit code is 0 on success, and 1 for a missing tables folder or
 * mistakes. With --leftovers, nothing is baked.
 */
using System.Diagnostics;
using Krelo.Bake;
using Krelo.Engine;

// Checks all tables, and packs them into the file that the game loads. Mistakes are printed as "file(line): error: …", all at once.
if (args is ["--leftovers"])
{
    UnusedContent.Print(Folders.Content);
    return 0;
}
var content = Path.GetFullPath(args.Length > 0 ? args[0] : Folders.Content);
if (!Directory.Exists(Path.Combine(content, "tables")))
{
    Console.Error.WriteLine($"There are no tables in {content}. The only argument may be a folder like content, or --leftovers.");
    return 1;
}
var watch = Stopwatch.StartNew();
if (Bakery.BakeQuietly(content, out var problems) is not { } data)
{
    foreach (var problem in problems) Console.Error.WriteLine(problem);
    Console.Error.WriteLine($"{problems.Count} mistakes in the tables; nothing was baked.");
    return 1;
}
var target = Path.Combine(content, "data", "tables.bin");
Directory.CreateDirectory(Path.GetDirectoryName(target)!);
File.WriteAllText(Path.Combine(content, "data", "server.json"), ServerData.Write(data, content));
// The pack is written to a file of its own, closed at the end of the using block, and then moved
// over the target. So a failure while writing leaves the previous tables.bin as it was, and the
// process id keeps two runs apart.
var fresh = $"{target}.{Environment.ProcessId}";
using (var file = File.Create(fresh)) DataPack.Write(file, data);
File.Move(fresh, target, true);
Console.WriteLine($"Baked the tables in {watch.Elapsed.TotalSeconds:0.0} s.");
return 0;

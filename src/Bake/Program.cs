using System.Diagnostics;
using Krelo.Bake;
using Krelo.Engine;

// Reads the tables that people write, checks everything, and writes the one file that the game loads.
// Every mistake is printed as "file(line): error: …", all at once.
var content = Path.GetFullPath(args.Length > 0 ? args[0] : Folders.Content);
var watch = Stopwatch.StartNew();
var bakery = new Bakery(Tables.Read(content), Pantry.Read(content));
var (output, errors) = (Console.Out, Console.Error);
Console.SetOut(TextWriter.Null);                    // the readers tell about every row they read
Console.SetError(TextWriter.Null);
var data = bakery.Bake();
Console.SetOut(output);
Console.SetError(errors);
foreach (var problem in bakery.Problems) Console.Error.WriteLine(problem);
if (data == null)
{
    Console.Error.WriteLine($"{bakery.Problems.Count} mistakes in the tables; nothing was baked.");
    return 1;
}
var target = Path.Combine(content, "data", "tables.bin");
Directory.CreateDirectory(Path.GetDirectoryName(target)!);
var fresh = $"{target}.{Environment.ProcessId}";
using (var file = File.Create(fresh)) DataPack.Write(file, data);
File.Move(fresh, target, true);
Console.WriteLine($"Baked {bakery.Count} tables in {watch.Elapsed.TotalSeconds:0.0} s.");
return 0;

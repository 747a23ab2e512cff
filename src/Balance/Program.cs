using Krelo.Balance;
using Krelo.Engine;

var content = Folders.Content;
Console.WriteLine($"{Sheet.Write(Path.Combine(content, "tables"))} tables changed.");

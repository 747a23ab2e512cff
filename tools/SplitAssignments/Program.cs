using Microsoft.CodeAnalysis.CSharp.Syntax;

// Replaces assignments by tuple, (a, b, c) = (x, y, z), by one statement for each value, in all projects below a folder. They must have been built.
//     dotnet run -c Release --project tools/SplitAssignments -- .            writes the files, and lists what must be changed by hand
//     dotnet run -c Release --project tools/SplitAssignments -- . --list     only lists
// Pairs stay if they belong together (Pairs.cs). The order of the statements may differ from that of the values if a value reads what another
// statement sets (Effects.cs); if no order is right, the assignment stays and is listed.
var folder = Path.GetFullPath(args[0]);
var projects = new Projects(folder);
for (int changed = 1; changed > 0;)                        // an assignment that contains others comes after them
{
    changed = 0;
    projects.Compile();
    var effects = new Effects(projects.Compilations.Values);
    var seen = new HashSet<string>();
    var notes = new SortedSet<string>(StringComparer.Ordinal);
    foreach (var compilation in projects.Compilations.Values)
        foreach (var tree in compilation.SyntaxTrees.Where(tree => seen.Add(tree.FilePath) && !tree.FilePath.Contains("/obj/")))
        {
            void Report(string why, AssignmentExpressionSyntax node) => notes.Add($"{Path.GetRelativePath(folder, tree.FilePath)}:"
                + $"{tree.GetLineSpan(node.Span).StartLinePosition.Line + 1}: {why}: "
                + string.Join(' ', node.ToString().Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries)));
            var text = new Rewriter(compilation.GetSemanticModel(tree), tree, effects, Report).Rewrite();
            if (text.ContentEquals(tree.GetText())) continue;
            changed++;
            if (!args.Contains("--list")) File.WriteAllText(tree.FilePath, text.ToString());
        }
    Console.WriteLine($"{string.Concat(notes.Select(note => note + "\n"))}{changed} files");
    if (args.Contains("--list")) break;
}

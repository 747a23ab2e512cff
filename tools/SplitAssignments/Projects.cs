/*
 * Finds the projects below a folder and turns them into compilations that refer to one another.
 * The constructor asks the build once for each project's files and references. Compile can then be
 * called again after files have changed; it parses the sources anew but keeps the library
 * references.
 */
using System.Diagnostics;
using System.Text.Json;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

/// <summary>The compilations of all projects of a folder, connected with one another, so that symbols lead to their declarations.</summary>
sealed class Projects
{
    static readonly CSharpParseOptions options = new(LanguageVersion.Preview, preprocessorSymbols: ["NET", "NET10_0", "NET10_0_OR_GREATER", "RELEASE"]);

    readonly string folder;
    /// <summary>
    /// Keyed by the path of the project file, as Compilations is.
    /// </summary>
    readonly Dictionary<string, (string[] Files, string[] References, string Assembly, bool IsProgram)> projects = [];
    /// <summary>
    /// Library references by path, kept from one Compile to the next because only the sources
    /// change.
    /// </summary>
    readonly Dictionary<string, MetadataReference> libraries = [];

    public Dictionary<string, CSharpCompilation> Compilations { get; } = [];

    public Projects(string folder)
    {
        this.folder = folder;
        var paths = Directory.GetFiles(folder, "*.csproj", SearchOption.AllDirectories).Where(path => !path.Contains("/obj/")).Where(path => !path.Contains("/tools/")).ToList();
        // The builds run in parallel, but the dictionary is filled by this loop alone.
        foreach (var (path, project) in paths.AsParallel().Select(path => (path, Read(path)))) projects[path] = project;
    }

    /// <summary>Asks the build for the files and references of a project, which must have been built.</summary>
    static (string[], string[], string, bool) Read(string path)
    {
        // The -get options make the build print the wanted items and properties as JSON instead of
        // its usual messages.
        var start = new ProcessStartInfo("dotnet", ["msbuild", path, "-p:Configuration=Release", "-p:BuildProjectReferences=false", "-t:ResolveAssemblyReferences",
            "-getItem:ReferencePath", "-getItem:Compile", "-getProperty:AssemblyName", "-getProperty:OutputType"]) { RedirectStandardOutput = true };
        using var run = Process.Start(start)!;
        var json = JsonDocument.Parse(run.StandardOutput.ReadToEnd()).RootElement;
        string[] Paths(string kind) => [.. json.GetProperty("Items").GetProperty(kind).EnumerateArray().Select(item => item.GetProperty("FullPath").GetString()!)];
        // Generated files are needed for complete symbols. Union drops those that the build lists
        // already; without the folder this throws.
        var generated = Directory.GetFiles(Path.Combine(Path.GetDirectoryName(path)!, "obj/Release/net10.0"), "*.cs");
        var properties = json.GetProperty("Properties");
        return ([.. Paths("Compile").Union(generated)], Paths("ReferencePath"), properties.GetProperty("AssemblyName").GetString()!,
            properties.GetProperty("OutputType").GetString() != "Library");
    }

    /// <summary>Compiles everything again from the files on the disk.</summary>
    public void Compile()
    {
        // Must come first, or the old compilations would be returned as known.
        Compilations.Clear();
        foreach (var path in projects.Keys) Compile(path);
    }

    /// <summary>
    /// Compiles a project after those it refers to, because Reference calls back here. Each is made
    /// once per round, so its dependents share one compilation.
    /// </summary>
    CSharpCompilation Compile(string path)
    {
        if (Compilations.TryGetValue(path, out var known)) return known;
        var (files, references, assembly, isProgram) = projects[path];
        var made = CSharpCompilation.Create(assembly,
            files.Select(file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), options, file)),
            references.Select(Reference),
            new(isProgram ? OutputKind.ConsoleApplication : OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true, nullableContextOptions: NullableContextOptions.Enable));
        return Compilations[path] = made;
    }

    /// <summary>
    /// An own project is referred to by its compilation and not by its built file, so that symbols
    /// keep their syntax, which Effects needs to find bodies.
    /// </summary>
    MetadataReference Reference(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        // The key is null if no project has this assembly name.
        var own = projects.FirstOrDefault(project => project.Value.Assembly == name).Key;
        if (own != null) return Compile(own).ToMetadataReference();
        return libraries.TryGetValue(path, out var library) ? library : libraries[path] = MetadataReference.CreateFromFile(path);
    }
}

namespace Krelo.Engine;

/// <summary>The folders that the game uses on this machine.</summary>
public static class Folders
{
    const string Game = "brushkin-sagas";

    /// <summary>The game's content: beside the program, or in a folder above it when the game runs from its sources.</summary>
    public static string Content { get; } = FindContent();

    /// <summary>Saved games, settings and other files that must not be lost.</summary>
    public static string Data => GameFolder("XDG_DATA_HOME", Environment.SpecialFolder.LocalApplicationData, ".local/share");

    /// <summary>Files that can be created again at any time.</summary>
    public static string Cache => GameFolder("XDG_CACHE_HOME", Environment.SpecialFolder.LocalApplicationData, ".cache");

    /// <summary>Photos of the game, in the player's folder of pictures.</summary>
    public static string Pictures => Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } all
        ? Path.Combine(all, "Brushkin Sagas") : Path.Combine(Data, "pictures");

    static string GameFolder(string variable, Environment.SpecialFolder folder, string home)
    {
        var root = Environment.GetEnvironmentVariable(variable);
        // DoNotVerify: a folder that doesn't exist yet must have a path, too. With an empty one, files would end up in the working directory.
        if (root == null || !Path.IsPathFullyQualified(root))
            root = OperatingSystem.IsLinux() ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile,
                Environment.SpecialFolderOption.DoNotVerify), home)
                : Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(root, Game);
    }

    static string FindContent()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (Directory.Exists(Path.Combine(at.FullName, "content", "art"))) return Path.Combine(at.FullName, "content");
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
